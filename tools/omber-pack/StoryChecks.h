#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <nlohmann/json.hpp>
#include <set>

#include "omber-pack/StoryLevels.h"
#include "omber-pack/StoryRoads.h"
#include "omber-pack/Texts.h"

namespace Pack {

// Everything that a story may name, and what was wrong with its names.
class StoryChecks {
public:
    // Hears each fault with its place in the chapter.
    using Report = std::function<void(const std::string& fault)>;

    StoryChecks(std::filesystem::path content, const Texts& texts, BattleModel::BattleContent& battlers);

    void Check(const StoryChapter& chapter, const RoadThings& things, const Report& report);
    // Those that are named, as they were read.
    const Fights& ReadFights() const { return _fights; }
    int RecommendedLevel(const StoryQuest& quest) const;
    // Whose drawing it is, where several share one.
    std::string DrawnAs(const std::string& drawing) const;

private:
    void Check(const StoryQuest& quest);
    void Check(const StoryQuest& quest, const StoryLevel& level);
    void Check(const StoryQuest& quest, const StoryLevel& level, const StoryEvent& event);
    void Check(const StoryTalk& talk);
    void Check(const StoryTalk& talk, const StoryLine& line);
    void CheckScenery(const StoryLine& line);
    void CheckFight(const std::string& name);
    void CheckEnemies(const std::vector<BattleModel::EnemyEntry>& enemies);
    void CheckStandIn(BattleModel::StoneType color, const std::string& drawing);
    void Need(const std::string& term) const;
    void NeedFile(const std::string& file) const;
    void Fault(const std::string& text) const { _report(_place + text); }

    const std::filesystem::path _content;
    const Texts& _texts;
    BattleModel::BattleContent& _battlers;
    const nlohmann::ordered_json _quests, _sounds, _rigs;
    const std::set<std::string> _places;
    Fights _fights;
    std::set<std::string> _enemies;  // who has been looked at

    // What is checked just now.
    const StoryChapter* _chapter = nullptr;
    const StoryQuest* _quest = nullptr;
    const RoadThings* _things = nullptr;
    Report _report;
    std::string _place;
};

}  // namespace Pack
