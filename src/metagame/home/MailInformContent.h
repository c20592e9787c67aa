#pragma once

#include <string>

#include "ui/shell/PanelContents.h"

namespace Engine {
class Label;
}
namespace Tavrin::Dunmore {
class IAssetSession;
}

namespace Tavrin::Omber::GUI {

class ItemFigure;

// A letter that is being read, in a notice.
class MailInformContent final : public PanelContent {
public:
    void Fields(Engine::FieldVisitor& v) override;

    void SetTitle(const std::string& text);
    void SetContent(const std::string& text);
    void ShowItemWithIconKey(Dunmore::IAssetSession& assetSession, const std::string& iconKey, int count);
    // What was in it is taken: it doesn't shine any more.
    void SetIsReadBefore() { SetGlow(false); }
    void EndShow() override;

private:
    void SetGlow(bool glows);

    Engine::Ref<ItemFigure> itemFigure;  // none in letters that bring nothing, and no light either
    Engine::Ref<Engine::Image> itemGlowImage;
    Engine::Ref<Engine::SceneObject> itemGlowFX;
    Engine::Ref<Engine::Label> mailTitle, mailContent;
};

}  // namespace Tavrin::Omber::GUI
