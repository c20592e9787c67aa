/*
 * Provides the table of names for the kinds of BattleCharacterName.
 */
#include "quest/preload/EnemySet.h"

#include "engine/data/EnumNames.h"

using CharacterNameType = BattleCharacterName::Type;
ENUM_NAMES(CharacterNameType, Number, Asset, Actor, Summon)
