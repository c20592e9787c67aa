#pragma once

#include <map>
#include <string>

#include "async/monads/Monad.h"
#include "ui/shell/PageServices.h"
#include "ui/shell/PanelContents.h"

namespace Tavrin::Omber::GUI::Guild {

// A text with its heading, which may be none: what stands in a dialog that only says something.
class PureTextPanelContent : public PanelContent {
public:
    void Fields(Engine::FieldVisitor& v) override;
    // One line stands in the middle, several begin at the left.
    void Show() override;
    void SetText(const std::string& titleKey, const std::string& messageKey,
                 const std::map<std::string, std::string>& parameters);

private:
    Engine::Ref<Engine::LocalizedText> _titleLocalize, _contentLocalize;
    Engine::Ref<Engine::SceneObject> _title;  // none where nothing has a heading
    Engine::Ref<Engine::LocalizedParams> _contentLocalizeParam;
};

// Says short texts over a popup: pages/guild/messages. Each ends when the player has read it.
//     if (co_yield _messages->ShowPureMessageCheckPanel({"Guild/kickOutMemberInquireContent", {{"name", name}}})) …
class PureTextPopupInvoker : public Engine::Component, public PagePart {
public:
    struct PureText {
        std::string messageKey;
        std::map<std::string, std::string> parameters = {};
        std::string titleKey = {};
    };
    enum class Size { Small, Normal };

    void Fields(Engine::FieldVisitor& v) override;

    // True for a yes. The back key is a no.
    Tessel::MonadPtr<bool> ShowPureMessageCheckPanel(PureText text, Size size = Size::Small);
    Tessel::Routine ShowPureMessageInformPanel(PureText text);
    // Goes by itself.
    Tessel::Routine ShowPureMessageHintPanel(PureText text);

private:
    Engine::Ref<PureTextPanelContent> _window, _hint;
};

}  // namespace Tavrin::Omber::GUI::Guild
