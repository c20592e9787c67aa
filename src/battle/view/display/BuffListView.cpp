#include "battle/view/display/BuffListView.h"

#include <algorithm>

#include "battle/view/effects/BuffAsset.h"
#include "battle/view/stage/IBattleCharacterView.h"
#include "engine/anim/Animator.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Image.h"

namespace GamePlay {

using namespace Engine;
using BattleModel::BuffForView;
using BattleModel::BuffTag;

void BuffListView::Fields(FieldVisitor& v) {
    v("iconArray", iconArray);
    v("moreIcon", moreIcon);
    v("_tauntMark", _tauntMark);
}

void BuffListView::OnInit() { ReorderList(); }

void BuffListView::OnAddBuffView(const BuffForView& buff) {
    if (buff.HasTag(BuffTag::Taunt)) _tauntMark->SetActive(true);
    const auto asset = Part<BuffAssets>().Get(buff.ID);
    auto* const battler = GetInParents<IBattleCharacterView>();
    if (asset && asset->buffViewPrefab && battler) {
        SceneObject* const effect = Instantiate(asset->buffViewPrefab, {.parent = &battler->BodyObject()});
        if (auto* const sequence = effect->Get<IBuffSequence>()) {
            sequence->OnInit(buff);
            _buffViewTable[buff.ID] = sequence;
        }
    }
    AddIcon(buff);
    ReorderList();
}

void BuffListView::OnUpdateBuffView(const BuffForView& buff) {
    const auto effect = _buffViewTable.find(buff.ID);
    if (effect != _buffViewTable.end() && effect->second) effect->second->OnBuffUpdate(buff);
    if (buff.Type != BattleModel::BuffTransitionType::Stack) return;
    RemoveIcon(buff.ID);
    AddIcon(buff);
    ReorderList();
}

void BuffListView::OnRemoveBuffView(std::string_view buffId, const BuffForView& buff) {
    if (buff.HasTag(BuffTag::Taunt)) _tauntMark->SetActive(false);
    const auto effect = _buffViewTable.find(buffId);
    if (effect != _buffViewTable.end()) {
        if (effect->second) effect->second->OnRemove();
        _buffViewTable.erase(effect);
    }
    RemoveIcon(buffId);
    ReorderList();
}

void BuffListView::Clear() {
    for (const auto& [id, effect] : std::exchange(_buffViewTable, {})) {
        if (effect) effect->Clear();
    }
    _buffIconTable.clear();
    _tauntMark->SetActive(false);
}

// ---- Icons ---------------------------------------------------------------------------------------------------------

void BuffListView::AddIcon(const BuffForView& buff) {
    const auto asset = Part<BuffAssets>().Get(buff.ID);
    if (asset && asset->buffIcon && !buff.HasTag(BuffTag::Hidden)) _buffIconTable.push_back({buff.ID, asset->buffIcon});
}

void BuffListView::RemoveIcon(std::string_view buffId) {
    const auto icon = std::ranges::find(_buffIconTable, buffId, &IconElement::iconKey);
    if (icon != _buffIconTable.end()) _buffIconTable.erase(icon);
}

void BuffListView::ReorderList() {
    const std::size_t count = _buffIconTable.size(), slots = iconArray.size();
    for (std::size_t i = 0; i < slots; ++i) {
        SceneObject& slot = *iconArray[i]->Object().Parent();
        slot.SetActive(i < count);
        if (i >= count) continue;
        const bool isMore = i == slots - 1 && count >= slots;
        const IconElement& element = _buffIconTable[count - 1 - i];
        iconArray[i]->SetSprite(isMore ? moreIcon : element.icon);
        auto* const pop = slot.Get<SimpleAnimation>();
        if (pop && element.isRefresh && !isMore) pop->Play("Pop");
    }
    for (IconElement& element : _buffIconTable) element.isRefresh = false;
}

}  // namespace GamePlay
