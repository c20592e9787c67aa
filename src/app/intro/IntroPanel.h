#pragma once

#include <cstdint>

#include "app/session/EnvironmentInfo.h"
#include "async/executors/Routine.h"
#include "ui/common/IBackButtonRegister.h"
#include "ui/shell/UIPanel.h"

class CheckPanel;
class CommonContent;
namespace Engine {
class Button;
class Label;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

// The title, as its presenter sees it.
class IIntroView {
public:
    virtual ~IIntroView() = default;
    virtual void DisplayEnvironmentInfo(const EnvironmentInfo& info) = 0;
    // Bytes of the download.
    virtual void DisplayProgress(std::int64_t progress, std::int64_t total) = 0;
    virtual void EnableStartButton() = 0;
    // The tag is the id of the panel that was seen before.
    virtual Tessel::Routine Enter(std::string tag) = 0;
    virtual Tessel::Routine Leave() = 0;
    // Asks whether the player wants to go, and lets him.
    virtual Tessel::Routine CheckLeaveApplication() = 0;

    Engine::Signal<> onClicked, onBackClicked;
};

class IntroPanel : public UIPanel, public IIntroView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) { m("GoToMainUI", &IntroPanel::GoToMainUI); }
    void Initialize(Engine::App& app, CheckPanel& checkPanel, Common::IBackButtonRegister& backButtonRegister);

    void DisplayEnvironmentInfo(const EnvironmentInfo& info) override;
    void DisplayProgress(std::int64_t progress, std::int64_t total) override;
    void EnableStartButton() override;
    Tessel::Routine Enter(std::string tag) override;
    Tessel::Routine Leave() override;
    Tessel::Routine CheckLeaveApplication() override;

    // For the start button.
    void GoToMainUI() { onClicked.Raise(); }

private:
    Engine::App* _app = nullptr;
    Engine::Ref<Engine::SceneObject> animationObject;  // everything that moves on the title
    Engine::Ref<Engine::SceneObject> _progressRoot, _background;
    Engine::Ref<Engine::Label> _textProgress, _textEnvInfo;
    Engine::Ref<Engine::SceneObject> _bar, _barAnchor0, _barAnchor1;  // it moves from the one to the other
    Engine::Ref<Engine::Button> _startButton;
    Engine::Ref<CommonContent> _checkLeaveGameContent;
    std::int64_t _progress = -1;
    Engine::Ref<CheckPanel> _checkPanel;
    Common::IBackButtonRegister* _backButtonRegister = nullptr;
    Common::BackGuard _back;
};

}  // namespace Tavrin::Omber::GUI
