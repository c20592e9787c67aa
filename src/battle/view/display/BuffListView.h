#pragma once

#include <map>
#include <string>
#include <vector>

#include "battle/view/stage/BattlerDisplay.h"
#include "engine/data/AssetRef.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"

namespace Engine {
class Image;
}

namespace GamePlay {

// What lies on a battler: the newest icons below the bars, and an effect for each buff around the body.
class BuffListView final : public Engine::Component, public IBuffListView {
public:
    void OnInit() override;
    void OnAddBuffView(const BattleModel::BuffForView& buff) override;
    void OnUpdateBuffView(const BattleModel::BuffForView& buff) override;
    void OnRemoveBuffView(std::string_view buffId, const BattleModel::BuffForView& buff) override;
    void Clear() override;

    void Fields(Engine::FieldVisitor& v) override;

private:
    struct IconElement {
        std::string iconKey;
        Engine::AssetRef<Engine::Sprite> icon;
        bool isRefresh = true;  // pops when it is laid out
    };

    void AddIcon(const BattleModel::BuffForView& buff);
    void RemoveIcon(std::string_view buffId);
    void ReorderList();

    // Authored: the slots, and what stands in the last one when the others don't suffice.
    std::vector<Engine::Ref<Engine::Image>> iconArray;
    Engine::AssetRef<Engine::Sprite> moreIcon;
    Engine::Ref<Engine::SceneObject> _tauntMark;

    std::map<std::string, Engine::Ref<IBuffSequence>, std::less<>> _buffViewTable;
    std::vector<IconElement> _buffIconTable;  // oldest first
};

}  // namespace GamePlay
