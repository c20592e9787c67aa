#include "omber-pack/Texts.h"

#include <algorithm>

#include "engine/core/Error.h"
#include "engine/data/Json.h"
#include "omber-pack/Jobs.h"

namespace Pack {
namespace {

namespace fs = std::filesystem;
using namespace Tavrin::Omber;
using Engine::LocalizationSource;

// What stands before the hero's name in terms that are asked for by his form, and what of the form then takes its
// place.
struct FormTerm {
    std::string_view before;
    std::string HeroSkillData::* name;
};
constexpr FormTerm kFormTerms[] = {{"Hero Info/", &HeroSkillData::SkillSet},
                                   {"Metagame Skill Info/", &HeroSkillData::SkillSet},
                                   {"Skill Info/", &HeroSkillData::SkillSet},
                                   {"HeroSkills/skill_set_", &HeroSkillData::Id}};

LocalizationSource ReadSource(const fs::path& file, const std::string& name) {
    LocalizationSource source;
    Engine::ReadJson(ReadFile(file), source, {.file = name, .uniqueNames = true});
    return source;
}

}  // namespace

Texts::Texts(const fs::path& folder, const std::function<void(const std::string& problem)>& problem) {
    _all.languages = {"English", "Chinese (Traditional)", "Chinese (Simplified)", "Japanese", "Korean"};
    std::vector<fs::path> files;
    for (const auto& file : fs::directory_iterator(folder)) {
        if (file.path().extension() == ".json") files.push_back(file.path());
    }
    std::ranges::sort(files);
    for (const fs::path& file : files) {
        const std::string name = "texts/" + file.filename().string();
        try {
            const LocalizationSource source = ReadSource(file, name);
            for (const auto& [term, unused] : source.terms) {
                std::string missing;
                auto& texts = _all.terms[term];
                if (!texts.empty()) problem(name + ": \"" + term + "\" stands in " + _files[term] + " too");
                texts.clear();
                for (const std::string& language : _all.languages) {
                    const std::string* text = source.Find(term, language);
                    texts.push_back(text ? *text : "");
                    if (texts.back().empty()) missing += (missing.empty() ? "" : ", ") + language;
                }
                if (!missing.empty()) problem(name + ": \"" + term + "\" is missing in " + missing);
                _files[term] = name;
            }
        } catch (const Engine::Exception& fault) {
            problem(fault.what());
        }
    }
}

void Texts::Check(const GameDataRaw& data, ProblemHandler problem) const {
    using Terms = std::vector<std::string>;
    const auto each = [&](const auto& table, auto&& termsOf) {
        for (std::size_t row = 0; row < table.size(); ++row) {
            for (const std::string& term : termsOf(table[row])) {
                if (!_all.terms.contains(term)) problem(&table, row, "there is no text \"" + term + "\"");
            }
        }
    };
    each(data.Heroes, [](const HeroRaw& hero) {
        if (hero.Empty) return Terms();
        return Terms{"CharacterName/" + hero.Model, "Hero Info/" + hero.Model, "Hero Info/" + hero.Model + "_title"};
    });
    each(data.Items,
         [](const ItemData& item) { return Terms{"Item/item_name_" + item.Id, "Item/item_description_" + item.Id}; });
    each(data.Chapters, [](const ChapterData& chapter) {
        return Terms{"Region Name/" + chapter.Name, "Region Name/" + chapter.Title};
    });
    each(data.Missions, [](const MissionData& mission) { return Terms{"Mission/mission_" + mission.Id}; });
    each(data.GemStoreProducts, [](const GemStoreProductData& product) { return Terms{"Metagame/" + product.Id}; });
}

LocalizationSource Texts::Forms(const GameDataRaw& data) const {
    LocalizationSource forms;
    forms.languages = _all.languages;
    for (const HeroSkillData& skill : data.HeroSkills) {
        const std::string model = skill.SkillSet.substr(0, 5);
        for (const auto& [before, name] : kFormTerms) {
            const std::string stem = std::string(before) + model;
            for (auto term = _all.terms.lower_bound(stem); term != _all.terms.end(); ++term) {
                if (!term->first.starts_with(stem)) break;
                const std::string_view rest = std::string_view(term->first).substr(stem.size());
                if (!rest.empty() && !rest.starts_with('_')) continue;  // another form's own
                std::string form = std::string(before) + skill.*name + std::string(rest);
                if (!_all.terms.contains(form)) forms.sameAs.emplace(std::move(form), term->first);
            }
        }
    }
    return forms;
}

}  // namespace Pack
