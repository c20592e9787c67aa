#include "omber-pack/FileChecks.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "omber-pack/Jobs.h"

namespace Pack {
namespace {

namespace fs = std::filesystem;
using namespace Tavrin::Omber;
using Json = nlohmann::ordered_json;

constexpr std::string_view kKeepsake = "keepsake_", kFirstRankWithColours = "4";
constexpr std::size_t kModelLength = 5, kRankAt = 6;  // h0012s4

class Checker {
public:
    Checker(const fs::path& content, const GameDataRaw& data, ProblemHandler problem)
        : _content(content), _data(data), _problem(problem) {}

    void Run() {
        Each(_data.Heroes, [&](const HeroRaw& hero) {
            if (!hero.Empty) CheckHero(hero);
        });
        Each(_data.HeroSkills, [&](const HeroSkillData& skill) {
            if (IsCoat(skill.SkillSet)) CheckCoat(skill.SkillSet);
        });
        Each(_data.Avatars, [&](const AvatarData& avatar) { CheckForm(avatar.Asset); });
        Each(_data.Items, [&](const ItemData& item) { CheckIcon(item.IconKey); });
        Each(_data.GemStoreProducts, [&](const GemStoreProductData& row) { NeedDrawing("art/kit", row.IconKey); });
        Each(_data.Chapters, [&](const ChapterData& row) { NeedDrawing("art/pictures", row.MainImage); });
    }

private:
    template <class T>
    void Each(const std::vector<T>& table, auto&& check) {
        _table = &table;
        for (_row = 0; _row < table.size(); ++_row) check(table[_row]);
    }
    void Row(const std::string& text) const { _problem(_table, _row, text); }
    bool Need(const std::string& file) const {
        if (fs::exists(_content / file)) return true;
        Row("there is no " + file);
        return false;
    }
    bool NeedDrawing(const std::string& folder, const std::string& name) const {
        return Need(folder + "/" + name + ".svg");
    }

    void CheckHero(const HeroRaw& hero) const {
        NeedDrawing("art/characters", hero.Model);
        NeedDrawing("art/autographs", hero.Model + "_ag");
        const Json battler = NeedFighter(hero.Model);
        if (battler.is_null()) return;
        const auto first = std::ranges::find_if(
            _data.HeroLevels, [&](const HeroLevelRaw& row) { return row.HeroId == hero.Id && row.Level == 1; });
        if (first == _data.HeroLevels.end()) return;
        if (battler.value("hp", 0) != first->Hp || battler.value("power", 0) != first->Atk) {
            Row("level 1 in HeroLevels has other numbers than battlers/" + hero.Model + ".json");
        }
    }

    void CheckCoat(const std::string& form) const {
        CheckForm(form);
        NeedFighter(form);
    }

    // Somebody who can be seen to fight, whichever stones are erased.
    Json NeedFighter(const std::string& name) const {
        Need("bodies/" + name + ".template.json");
        const std::string file = "battlers/" + name + ".json";
        if (!Need(file)) return {};
        const Json battler = ReadJson(_content / file);
        for (const char* skill : {"S1", "S2", "S3"}) {
            if (!battler.value("skillSets", Json::object()).contains(skill)) {
                Row(file + " has no skill set \"" + skill + "\"");
            }
        }
        return battler;
    }

    void CheckForm(const std::string& form) const {
        if (form.size() != kRankAt + 1) return Row("\"" + form + "\" is nobody's form, like h0012s4");
        const std::string model = form.substr(0, kModelLength), rank = form.substr(kRankAt);
        NeedDrawing("art/characters", model);
        if (rank >= kFirstRankWithColours && !_ranks.value(model, Json::object()).contains(rank)) {
            Row(model + " has no colours of rank " + rank);
        }
    }

    void CheckIcon(const std::string& icon) const {
        if (icon.starts_with(kKeepsake)) {
            NeedDrawing("art/characters", icon.substr(kKeepsake.size()));
        } else if (NeedDrawing("art/kit", icon) && !_sprites.value(icon, Json::object()).contains("large")) {
            Row("the icon \"" + icon + "\" has no \"large\" in art/kit/sprites.json");
        }
    }

    const fs::path& _content;
    const GameDataRaw& _data;
    ProblemHandler _problem;
    const void* _table = nullptr;
    std::size_t _row = 0;
    const Json _sprites = ReadJson(_content / "art/kit/sprites.json");
    const Json _ranks = ReadJson(_content / "art/characters/ranks.json");
};

}  // namespace

void CheckFiles(const fs::path& content, const GameDataRaw& data, ProblemHandler problem) {
    Checker(content, data, problem).Run();
}

}  // namespace Pack
