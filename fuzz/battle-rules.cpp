// Authored battlers and buffs come from outside: whatever can be read must also fight without harm.

#include <cstdint>

#include "battle/model/buffs/Buff.h"
#include "battle/model/buffs/BuffManager.h"
#include "battle/model/core/BattleCharacter.h"
#include "battle/model/core/BattleManager.h"
#include "battle/model/stones/StonePanel.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/data/Json.h"

using namespace BattleModel;

namespace {

struct Authored {
    std::shared_ptr<BattleCharacter> Friend, Enemy;
    Buff Model;  // under the id "b"

    void Fields(FieldVisitor& v) {
        v("Friend", Friend);
        v("Enemy", Enemy);
        v("Model", Model);
    }
};

// Answers every name with a fresh clone of the one enemy. It holds only a reference, so the
// authored enemy must outlive the battle.
struct Spawner final : IBattlerSpawnable {
    const BattleCharacter& enemy;
    explicit Spawner(const BattleCharacter& enemy) : enemy(enemy) {}
    std::shared_ptr<BattleCharacter> Spawn(std::string_view) override { return enemy.Clone(); }
};

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* bytes, std::size_t size) {
    Log::SetConsoleLevel(static_cast<LogLevel>(100));
    Authored authored;
    try {
        ReadJson({reinterpret_cast<const char*>(bytes), size}, authored);
    } catch (const Exception&) {
        return 0;
    }
    // Either may be absent or null in the input, and both are dereferenced below.
    if (!authored.Friend || !authored.Enemy) return 0;
    BuffManager::GetInstance().Add("b", std::move(authored.Model));
    // The global generator is reseeded and the local one made anew, so that the draws of a run
    // don't depend on the inputs before it.
    IBattleManager::GlobalRandom().Seed(1);

    Random random(1);
    BattleDataModel data;
    BattleCommandInterpreter interpreter;
    PlayerBattleCommander player(data, interpreter, random);
    AiBattleCommander enemies(data, interpreter);
    BattleManager manager(data, interpreter, player, enemies, random);
    Spawner spawner(*authored.Enemy);
    manager.BattlerSpawner = &spawner;
    // The authored battlers stay untouched as models: each place in the battle gets its own clone,
    // initialised before it is loaded.
    const auto copy = [](const BattleCharacter& battler) {
        auto made = battler.Clone();
        made->InitCharacter();
        return made;
    };
    const auto hero = copy(*authored.Friend);
    manager.LoadFriends({hero, copy(*authored.Friend)});
    manager.LoadFriendCasters({hero});
    manager.LoadEnemies({copy(*authored.Enemy), std::make_shared<SummonSlot>(), copy(*authored.Enemy)});
    manager.SetStonePanel(BattleTurn::FriendTurn,
                          std::make_shared<StonePanel>(std::make_unique<TutorialStoneGenerator>()));
    // A fixed number of steps, so that a battle nobody can win ends too.
    for (int step = 0; step < 30; ++step) {
        manager.NextStep();
        // Nothing here plays the results, so they are dropped after each step instead of piling
        // up.
        manager.ResultQueue.clear();
        if (manager.CurrentTurn() == BattleTurn::FriendTurn) {
            // % binds tighter than <<, so the amounts go 1, 2, 4 and round again: step 5 gives 1
            // << 2, which is 4.
            player.IssueStoneConsumeCommand({hero->StoneType(), 1 << step % 3});
        }
    }
    return 0;
}
