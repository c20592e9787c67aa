#include "data/player/QuestInfo.h"

#include "engine/core/Error.h"

namespace Tavrin::Omber {

void QuestInfo::OnRestored() {
    const auto kind = NamesOf(QuestSubTitle()).ValueOf(SubTitle);
    SubTitleEnum = kind ? static_cast<QuestSubTitle>(*kind) : QuestSubTitle::Battle;

    if (DisplayItemTypeName == "firstItem") {
        DisplayItemType = DisplayItemType::FirstItem;
    } else if (DisplayItemTypeName == "fourItem") {
        DisplayItemType = DisplayItemType::FullItem;
    } else if (DisplayItemTypeName == "noItem") {
        DisplayItemType = DisplayItemType::NoneItem;
    } else {
        throw Engine::Exception("Unknown DisplayItemTypeName \"" + DisplayItemTypeName + "\" of quest " + Id);
    }
}

}  // namespace Tavrin::Omber
