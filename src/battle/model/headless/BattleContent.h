#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "battle/model/core/BattleCharacter.h"
#include "battle/model/headless/BattleFile.h"

namespace BattleModel {

// The authored battlers, buffs and battles below one folder. What a file names is loaded with it, and its definitions
// of buffs go to the buff manager. Faults throw, all at once, each with its file and place.
class BattleContent {
public:
    explicit BattleContent(std::filesystem::path root) : _root(std::move(root)) {}

    const BattleCharacter& Authored(const std::string& id);
    BattleFile ReadBattle(const std::filesystem::path& file);
    // A fresh copy, ready to enter a battle.
    std::shared_ptr<BattleCharacter> NewBattler(const std::string& id);

private:
    friend class NameCheck;

    template <class T>
    void Read(const std::filesystem::path& file, T& into, const char* member = nullptr);
    // False when there is no such file.
    bool LoadBattler(const std::string& id);
    bool LoadBuff(const std::string& id);
    void ThrowFaults();

    std::filesystem::path _root;
    std::map<std::string, std::shared_ptr<BattleCharacter>, std::less<>> _battlers;
    std::map<std::string, bool, std::less<>> _buffs;  // whether it exists
    std::vector<std::string> _faults;
};

}  // namespace BattleModel
