#pragma once

#include <memory>
#include <string>

#include "async/executors/Executor.h"
#include "engine/scene/Component.h"
#include "ui/shell/ImageSlot.h"

namespace Engine {
class LocalizedText;
}
namespace Tavrin::Omber::Common {
class IBackButtonRegister;
}
namespace Tavrin::Omber::Common::Audio {
class IAudioManagerPresenter;
}

namespace Tavrin::Omber::GUI {

class RankStars;

// An item, large, with all that there is to say of it.
class ItemPopup final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) { m("Close", &ItemPopup::Close); }
    void OnUpdate() override { _loadExecutor.Resume(Clock().Delta()); }

    // All outlive it.
    void Initialize(Dunmore::IAssetSession& assetSession, Common::Audio::IAudioManagerPresenter& audioPresenter,
                    Common::IBackButtonRegister& backButtonRegister);

    // Until it is closed, by its button or the back key. Dropping the routine closes it too.
    Tessel::Routine Show(std::string titleTermKey, std::string descriptionTermKey, std::string itemIconKey, int rank);
    void Close() { _leave = true; }

private:
    Engine::Ref<Engine::LocalizedText> _title, _description;
    ImageSlot _icon;
    Engine::Ref<RankStars> _stars;

    Dunmore::IAssetSession* _assetSession = nullptr;
    Common::Audio::IAudioManagerPresenter* _audioPresenter = nullptr;
    Common::IBackButtonRegister* _backButtonRegister = nullptr;
    bool _leave = false;
    Tessel::Executor _loadExecutor{*this};
};

}  // namespace Tavrin::Omber::GUI
