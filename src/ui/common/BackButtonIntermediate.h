#pragma once

#include <vector>

#include "async/executors/Routine.h"
#include "ui/common/IBackButtonRegister.h"

namespace Engine {
class Input;
}

namespace Tavrin::Omber::Common {

class IBackButtonListener {
public:
    virtual ~IBackButtonListener() = default;
    // Never ends; one look at the key each time it is resumed.
    virtual Tessel::Routine CheckBackButtonState() = 0;
};

// The one stack of the game, and who watches the key for it.
class BackButtonIntermediate final : public IBackButtonRegister, public IBackButtonListener {
public:
    explicit BackButtonIntermediate(const Engine::Input& input) : _input(input) {}

    std::weak_ptr<Engine::Connection> PushCallBack(std::function<void()> callBack) override;
    void PopCallBack() override;
    void ClearStack() override { _callbackStack.clear(); }
    void Lock() override { _isLock = true; }
    void Unlock() override { _isLock = false; }

    Tessel::Routine CheckBackButtonState() override;

private:
    struct Action : Engine::Connection {
        std::function<void()> call;
    };

    // None when the stack is empty.
    std::shared_ptr<Action> Top();

    const Engine::Input& _input;
    std::vector<std::shared_ptr<Action>> _callbackStack;
    bool _isLock = false;
};

}  // namespace Tavrin::Omber::Common
