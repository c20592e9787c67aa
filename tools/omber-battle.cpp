// Plays a battle from a file, for those who write rules and numbers.

#include <chrono>
#include <cstdint>
#include <cstdio>
#include <filesystem>
#include <iostream>
#include <string>

#include "battle/model/headless/BattleContent.h"
#include "battle/model/headless/BattleTrace.h"
#include "battle/model/headless/HeadlessBattle.h"
#include "engine/core/Arguments.h"
#include "engine/core/Log.h"

using namespace BattleModel;

namespace {

constexpr const char* kUsage =
    "usage: omber-battle BATTLE [--seed N] [--battles N] [--random]\n"
    "  BATTLE       a file such as content/battles/first.json; battlers/ and buffs/ lie beside its folder\n"
    "  --seed N     the same seed plays the same battle (1)\n"
    "  --battles N  plays many and tells how many were won, and how fast\n"
    "  --random     erases any group that may be erased, not the best one\n";

// Two sides that heal faster than they hurt would fight for ever.
constexpr int kMostTurns = 2000;

struct Options {
    std::string file;
    std::uint32_t seed = 1;
    int battles = 0;
    bool isRandom = false;
};

Options Read(Arguments arguments) {
    Options options;
    while (arguments.Next()) {
        const std::string_view word = arguments.Word();
        if (word == "--seed") {
            options.seed = arguments.Number<std::uint32_t>();
        } else if (word == "--battles") {
            options.battles = arguments.Number<int>();
        } else if (word == "--random") {
            options.isRandom = true;
        } else if (arguments.IsOption() || !options.file.empty()) {
            arguments.Refuse();
        } else {
            options.file = word;
        }
    }
    if (options.file.empty()) throw ArgumentError("there is no battle to play");
    return options;
}

void Play(HeadlessBattle& battle, const BattleFile& setup, bool isRandom) {
    battle.Start(setup);
    while (battle.Advance() && battle.CompletedTurns() < kMostTurns) isRandom ? battle.EraseAny() : battle.EraseBest();
}

void PlayOne(HeadlessBattle& battle, const BattleFile& setup, const Options& options) {
    BattleTrace trace;
    battle.OnErase = [&](const StoneEraseData& erase) { trace.AddErase(erase); };
    battle.OnResult = [&](const IBattleCommandResult& result) {
        trace.Add(result);
        std::cout << trace.Take();
    };
    Play(battle, setup, options.isRandom);
    // The last friend may fall in the middle of a turn.
    const bool isLost = battle.Result() == HeadlessBattle::Outcome::Lost;
    std::cout << trace.TakeAll(isLost ? battle.Manager().CurrentTurn() : BattleTurn::None);
    const int turns = battle.CompletedTurns();
    if (battle.Result() == HeadlessBattle::Outcome::Undecided) {
        throw Exception(options.file + ": nobody has won after " + std::to_string(turns) + " turns");
    }
    std::cout << (isLost ? "lost" : "won") << " after " << turns << (turns == 1 ? " turn\n" : " turns\n");
}

void PlayMany(HeadlessBattle& battle, const BattleFile& setup, const Options& options) {
    int won = 0, endless = 0;
    std::int64_t turns = 0;
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < options.battles; ++i) {
        Play(battle, setup, options.isRandom);
        won += battle.Result() == HeadlessBattle::Outcome::Won;
        endless += battle.Result() == HeadlessBattle::Outcome::Undecided;
        turns += battle.CompletedTurns();
    }
    const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
    std::cout << "won " << won << " of " << options.battles << "\n";
    if (endless) std::cout << "without an end after " << kMostTurns << " turns: " << endless << "\n";
    std::cout << static_cast<std::int64_t>(static_cast<double>(turns) / seconds.count()) << " turns per second\n";
}

}  // namespace

int main(int count, char** words) {
    return RunProgram("omber-battle", kUsage, [&] {
        const Options options = Read({count, words});
        Log::SetConsoleLevel(LogLevel::Warning);
        Random random(options.seed);
        IBattleManager::GlobalRandom().Seed(~options.seed);  // a row of its own

        const std::filesystem::path file = options.file, folder = file.parent_path();
        BattleContent content(folder.empty() ? ".." : folder.parent_path());
        const BattleFile setup = content.ReadBattle(file);
        HeadlessBattle battle(content, random);
        options.battles ? PlayMany(battle, setup, options) : PlayOne(battle, setup, options);
        return 0;
    });
}
