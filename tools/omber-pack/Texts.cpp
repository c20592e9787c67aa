/*
 * Reads the JSON files of one folder into a single set of terms, each with its text in five
 * languages, and tells a callback what is wrong with them. The constructor does all the reading
 * and checks each term as it comes in; CheckTips follows once the last file is in. Check and Forms
 * then work on that finished set together with the game's tables: Check asks for each term that
 * the rows need, and Forms derives further names for terms that are there.
 */
#include "omber-pack/Texts.h"

#include <algorithm>
#include <set>

#include "battle/view/information/SkillTranslation.h"
#include "data/design/AssetNameRule.h"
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
// With the skill set "h0001s3", "Hero Info/h0001_title" becomes "Hero Info/h0001s3_title". Only
// the last kind of term is named by the Id of the table's row instead.
constexpr FormTerm kFormTerms[] = {{"Hero Info/", &HeroSkillData::SkillSet},
                                   {"Metagame Skill Info/", &HeroSkillData::SkillSet},
                                   {"Skill Info/", &HeroSkillData::SkillSet},
                                   {"HeroSkills/skill_set_", &HeroSkillData::Id}};

LocalizationSource ReadSource(const fs::path& file, const std::string& name) {
    LocalizationSource source;
    Engine::ReadJson(ReadFile(file), source, {.file = name, .uniqueNames = true});
    return source;
}

// On the hero's page; and in a fight, where nobody is told of a passive skill.
void AddSkillTerms(std::vector<std::string>& terms, const std::string& form,
                   std::initializer_list<std::string> skills) {
    // For "h0001" and "S1" these are "Metagame Skill Info/h0001_S1_name", the same with
    // "_skillinfo", and "Skill Info/h0001_S1_1". "A1" gets no "_1" at the end, and "P1" has the
    // first two only.
    for (const std::string& skill : skills) {
        const std::string name = form + "_" + skill;
        terms.push_back("Metagame Skill Info/" + name + "_name");
        terms.push_back("Metagame Skill Info/" + name + "_skillinfo");
        if (skill[0] != 'P') terms.push_back("Skill Info/" + name + (skill[0] == 'S' ? "_1" : ""));
    }
}

// What is told of a character's skill says numbers as "$ATK:1.5".
bool HasSkillNumbers(std::string_view term, std::string_view text) {
    // The search also finds the end of "Metagame Skill Info/", so both kinds of skill terms are
    // examined. Terms without a character's model in the five characters behind it pass
    // unexamined.
    constexpr std::string_view kUnknown = "Error", kTerms = "Skill Info/";
    const std::size_t model = term.find(kTerms);
    if (model == term.npos || !AssetNameRule::IsMatchCharacterModelIdRegex(term.substr(model + kTerms.size(), 5))) {
        return true;
    }
    // Replace is tried on the text, and an "Error" in the result gives a bad number away. A text
    // that has that word already passes, since the result would prove nothing.
    return text.contains(kUnknown) || !SkillTranslation::Replace(text, 1, false).contains(kUnknown);
}

// What is put into a text: "{[name]}", "{0}", and "$ATK:1.5" in that of a skill.
std::set<std::string> PlacesIn(std::string_view text) {
    // "{[name]} takes $ATK:1.5." gives "{[name]" and "$ATK:1.5": the closing brace is left out,
    // and so is the full stop, though it counts as part of a number at first. Being a set, the
    // result ignores order and repetition, which may differ between languages.
    constexpr std::string_view kNumber = "$ABCDEFGHIJKLMNOPQRSTUVWXYZ:.0123456789";
    std::set<std::string> places;
    for (std::size_t at = 0; (at = text.find_first_of("{$", at)) != text.npos; ++at) {
        const std::string_view rest = text.substr(at);
        std::string_view place = rest.substr(0, rest[0] == '{' ? rest.find('}') : rest.find_first_not_of(kNumber));
        while (place.ends_with('.')) place.remove_suffix(1);  // of the sentence
        places.emplace(place);
    }
    return places;
}

}  // namespace

Texts::Texts(const fs::path& folder, const std::function<void(const std::string& problem)>& problem) {
    // The texts of each term are stored in this order. English has to stay first, because the
    // others are compared with the front one.
    _all.languages = {"English", "Chinese (Traditional)", "Chinese (Simplified)", "Japanese", "Korean"};
    std::vector<fs::path> files;
    if (fs::exists(folder)) {
        for (const auto& file : fs::directory_iterator(folder)) {
            if (file.path().extension() == ".json") files.push_back(file.path());
        }
    }
    // A directory is listed in no certain order. Sorting settles which file wins when a term
    // stands in two, and keeps the reports in the same order from run to run.
    std::ranges::sort(files);
    for (const fs::path& file : files) {
        const std::string name = "texts/" + file.filename().string();
        // A file that can't be read is reported and adds no terms, and the next one is still read.
        try {
            const LocalizationSource source = ReadSource(file, name);
            for (const auto& [term, unused] : source.terms) {
                std::string missing, wrong, different;
                // A new term starts with an empty list, so a filled one comes from an earlier
                // file, which _files names until the end of this round. The later file's texts
                // replace the earlier ones.
                auto& texts = _all.terms[term];
                if (!texts.empty()) problem(name + ": \"" + term + "\" stands in " + _files[term] + " too");
                texts.clear();
                for (const std::string& language : _all.languages) {
                    const std::string* text = source.Find(term, language);
                    // An absent text is stored as an empty one, so that places in the list still
                    // match the languages. Both count as missing.
                    texts.push_back(text ? *text : "");
                    if (texts.back().empty()) missing += (missing.empty() ? "" : ", ") + language;
                    if (!texts.back().empty() && PlacesIn(texts.back()) != PlacesIn(texts.front())) {
                        different += (different.empty() ? "" : ", ") + language;
                    }
                    if (!HasSkillNumbers(term, texts.back())) wrong += (wrong.empty() ? "" : ", ") + language;
                }
                if (!missing.empty()) problem(name + ": \"" + term + "\" is missing in " + missing);
                if (!wrong.empty()) {
                    problem(name + ": \"" + term + "\": behind a $ stands none of ATK, ARM, HEAL and BK in " + wrong);
                }
                if (!different.empty()) {
                    problem(name + ": \"" + term + "\": other things are put into it than in English in " + different);
                }
                _files[term] = name;
            }
        } catch (const Engine::Exception& fault) {
            problem(fault.what());
        }
    }
    // Only now, since the tips may be spread over several files.
    CheckTips(problem);
}

// The game picks one by a number that is written beside them: that behind the last one.
void Texts::CheckTips(const std::function<void(const std::string& problem)>& problem) const {
    // With Tip_1 to Tip_3 there, next ends at 4, and the number has to read "4". A gap ends the
    // counting: Tip_1, Tip_2 and Tip_4 give 3. Without an English number nothing is compared.
    constexpr const char *kTip = "IntroTip/Tip_", *kNumber = "IntroTip/Tip_num";
    int next = 1;
    while (_all.terms.contains(kTip + std::to_string(next))) ++next;
    const std::string* const number = _all.Find(kNumber, "English");
    if (number && *number != std::to_string(next)) {
        problem(_files.at(kNumber) + ": \"" + kNumber + "\" is " + *number + " where " + std::to_string(next) +
                " belongs");
    }
}

void Texts::Check(const GameDataRaw& data, ProblemHandler problem) const {
    using Terms = std::vector<std::string>;
    // Hands on the table's address and the row's index, by which the handler can tell where the
    // term was asked for. Rows that need no texts answer with an empty list and so keep their
    // index.
    const auto each = [&](const auto& table, auto&& termsOf) {
        for (std::size_t row = 0; row < table.size(); ++row) {
            for (const std::string& term : termsOf(table[row])) {
                if (!_all.terms.contains(term)) problem(&table, row, "there is no text \"" + term + "\"");
            }
        }
    };
    each(data.Heroes, [](const HeroRaw& hero) {
        if (hero.Empty) return Terms();
        Terms terms{"CharacterName/" + hero.Model, "Hero Info/" + hero.Model, "HeroSkills/skill_set_" + hero.Model};
        for (const char* part : {"_title", "_info1", "_info2", "_autograph"}) {
            terms.push_back("Hero Info/" + hero.Model + part);
        }
        // With these, a hero needs 21 terms: seven from above, three for each of A1, S1, S2 and
        // S3, and two for P1.
        AddSkillTerms(terms, hero.Model, {"A1", "P1", "S1", "S2", "S3"});
        return terms;
    });
    each(data.HeroSkills, [](const HeroSkillData& skill) {
        if (!IsCoat(skill.SkillSet)) return Terms();  // the hero's own texts serve his ranks
        Terms terms{"HeroSkills/skill_set_" + skill.Id};
        // A1 and P1 aren't asked for here; Forms can lead those names back to the hero's own
        // terms.
        AddSkillTerms(terms, skill.SkillSet, {"S1", "S2", "S3"});
        return terms;
    });
    each(data.Items,
         [](const ItemData& item) { return Terms{"Item/item_name_" + item.Id, "Item/item_description_" + item.Id}; });
    each(data.Chapters, [](const ChapterData& chapter) {
        return Terms{"Region Name/" + chapter.Name, "Region Name/" + chapter.Title};
    });
    each(data.Missions, [](const MissionData& mission) { return Terms{"Mission/mission_" + mission.Id}; });
    each(data.GemStoreProducts, [](const GemStoreProductData& product) { return Terms{"Metagame/" + product.Id}; });
}

// The result holds no texts, only the languages and, in sameAs, which term each new name stands
// for.
LocalizationSource Texts::Forms(const GameDataRaw& data) const {
    LocalizationSource forms;
    forms.languages = _all.languages;
    for (const HeroSkillData& skill : data.HeroSkills) {
        const std::string model = skill.SkillSet.substr(0, 5);
        for (const auto& [before, name] : kFormTerms) {
            const std::string stem = std::string(before) + model;
            // Terms are sorted, so all that begin with the stem stand together, and the first that
            // doesn't ends the walk.
            for (auto term = _all.terms.lower_bound(stem); term != _all.terms.end(); ++term) {
                if (!term->first.starts_with(stem)) break;
                const std::string_view rest = std::string_view(term->first).substr(stem.size());
                if (!rest.empty() && !rest.starts_with('_')) continue;      // another form's own
                if (!rest.empty() && name == &HeroSkillData::Id) continue;  // the same
                std::string form = std::string(before) + skill.*name + std::string(rest);
                // A form with a text of its own keeps it. This also stops a term from pointing to
                // itself where the skill set is just the model.
                if (!_all.terms.contains(form)) forms.sameAs.emplace(std::move(form), term->first);
            }
        }
    }
    return forms;
}

}  // namespace Pack
