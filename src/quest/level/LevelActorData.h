#pragma once

#include <algorithm>
#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/OrderedMap.h"

// The asset of a battler, or of some other object, that plays an actor.
struct ActorAssetName {
    std::string Name;

    void Fields(Engine::FieldVisitor& v) { v("Name", Name); }
};

// Who plays the actors of a level's cutscenes, by their tags.
class LevelActorData {
public:
    struct Key {
        std::string Name;  // empty for an unknown tag
        bool IsCharacter = false;
    };

    // The battlers of a level, who are there without any table.
    static constexpr std::array<std::string_view, 8> DefaultActorTag{"Friend-1", "Friend-2", "Friend-3", "Enemy-1",
                                                                     "Enemy-2",  "Enemy-3",  "Enemy-4",  "Enemy-5"};
    static bool IsDefaultActorTag(std::string_view tag) {
        return std::ranges::find(DefaultActorTag, tag) != DefaultActorTag.end();
    }

    Engine::OrderedMap<std::string, ActorAssetName> ActorCharacterTable, ActorObjectTable;

    void Fields(Engine::FieldVisitor& v) {
        v("ActorCharacterTable", ActorCharacterTable);
        v("ActorObjectTable", ActorObjectTable);
    }

    // Logs an unknown tag.
    Key GetActorKey(std::string_view tag) const;
    // Empty when no battler plays it.
    std::string GetActorCharacterKey(std::string_view tag) const {
        const ActorAssetName* const character = ActorCharacterTable.Find(tag);
        return character ? character->Name : std::string();
    }
    // The same for other objects; logs an unknown tag.
    std::string GetActorObjectKey(std::string_view tag) const;
    // All of them.
    std::vector<std::string> GetActorCharacterKey() const { return NamesOf(ActorCharacterTable); }
    std::vector<std::string> GetActorObjectKey() const { return NamesOf(ActorObjectTable); }

private:
    using Table = Engine::OrderedMap<std::string, ActorAssetName>;

    static std::vector<std::string> NamesOf(const Table& table);
};
