#pragma once

#include "assets/records/WrapperAsset.h"

namespace Tavrin::Omber {

// How an enemy decides, as far as that is stored beside the enemy.
struct EnemyActionJudge : Clonable<EnemyActionJudge> {
    void Fields(Engine::FieldVisitor&) {}
};

class EnemyActionJudgeAsset final : public WrapperAsset<EnemyActionJudge> {};

class EnemyActionJudgeContainer final : public ModelLoader<EnemyActionJudge, EnemyActionJudgeAsset> {
public:
    // The object's own; none, and logged, without an asset.
    std::shared_ptr<EnemyActionJudge> GetJudge();
};

}  // namespace Tavrin::Omber
