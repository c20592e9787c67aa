#pragma once

#include <string>

#include "engine/core/App.h"
#include "engine/render/Texture.h"
#include "engine/scene/Templates.h"

// How a buff looks: its icon, and what surrounds a battler who has it. Its rules are in the buff manager.
class BuffAsset : public Engine::Asset {
public:
    Engine::AssetRef<Engine::Sprite> buffIcon;
    Engine::AssetRef<Engine::Template> buffViewPrefab;  // none: it can't be seen

    void Fields(Engine::FieldVisitor& v) {
        v("buffIcon", buffIcon);
        v("buffViewPrefab", buffViewPrefab);
    }
};

// The looks of all buffs, by their ids: buffs/<id>.json.
class BuffAssets : public Engine::AppPart {
public:
    explicit BuffAssets(Engine::App& app);

    // None, and logged, when there is no such buff.
    Engine::AssetRef<BuffAsset> Get(const std::string& id) const;

private:
    Engine::App& _app;
};
