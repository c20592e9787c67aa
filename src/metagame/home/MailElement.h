#pragma once

#include <string>

#include "engine/core/Clock.h"
#include "engine/scene/Component.h"
#include "ui/common/ImageSlot.h"

namespace Engine {
class Label;
}

namespace Tavrin::Omber::GUI {

// A letter, as the mailbox shows it.
struct MailElementViewData {
    std::string id, title, content;
    bool isUnread = false;
    std::string attachmentType;
    int attachmentCount = 0;
    std::string iconKey;
    Engine::Ticks date = 0;  // when it was sent, in UTC
    bool isTreasure = false;
};

// A letter in the list.
class MailElement final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void DisplayMail(const MailElementViewData& mail, Dunmore::IAssetSession& assetSession);

private:
    Engine::Ref<Engine::Label> title, date, count;
    ImageSlot itemImage;
};

}  // namespace Tavrin::Omber::GUI
