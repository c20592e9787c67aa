#include "omber-pack/Story.h"

#include <algorithm>
#include <map>
#include <ostream>

#include "engine/core/Error.h"
#include "omber-pack/Jobs.h"
#include "omber-pack/StoryChecks.h"
#include "omber-pack/StoryLevels.h"
#include "omber-pack/StoryRoads.h"
#include "omber-pack/StoryTalks.h"

namespace Pack {
namespace {

namespace fs = std::filesystem;
using namespace Engine;

constexpr const char* kFolders[] = {"levels", "dialogs", "sequences"};  // all that lies there is made here
constexpr std::string_view kRoadThings = "things.json";

class Packer {
public:
    Packer(const fs::path& content, std::ostream& report)
        : _content(content),
          _report(report),
          _texts(content / "texts", [](const std::string&) {}),  // the tables tell what is wrong with them
          _battlers(content),
          _checks(content, _texts, _battlers) {}

    int Run(const fs::path& output) {
        std::vector<fs::path> files;
        for (const auto& file : fs::directory_iterator(_content / "story")) {
            if (file.path().extension() == ".json" && file.path().filename() != kRoadThings) files.push_back(file);
        }
        std::ranges::sort(files);
        const std::string thingsName = "story/" + std::string(kRoadThings);
        RoadThings things;
        Read(_content / thingsName, thingsName, things);
        CheckThings(_content, things, [&](const std::string& fault) { Fault(thingsName + ": " + fault); });
        for (const fs::path& file : files) {
            const std::string name = "story/" + file.filename().string();
            StoryChapter chapter;
            if (!Read(file, name, chapter)) continue;
            _checks.Check(chapter, things, [&](const std::string& fault) { Fault(name + ": " + fault); });
            if (_faults == 0) Make(name, chapter, things);  // what is made relies on all that was checked
        }
        if (_faults == 0) Write(output);
        return _faults;
    }

private:
    void Fault(const std::string& fault) {
        _report << fault << "\n";
        ++_faults;
    }

    template <class T>
    bool Read(const fs::path& file, const std::string& name, T& into) {
        const int before = _faults;
        try {
            const auto hear = [&](const std::string& fault) { Fault(fault); };
            Engine::ReadJson(ReadFile(file), into, {.file = name, .strict = true, .uniqueNames = true, .report = hear});
        } catch (const Exception& fault) {
            Fault(fault.what());
        }
        return _faults == before;
    }

    void Make(const std::string& file, const StoryChapter& chapter, const RoadThings& things) {
        const auto drawnAs = [&](const std::string& drawing) { return _checks.DrawnAs(drawing); };
        for (const StoryQuest& quest : chapter.quests) {
            const int recommended = _checks.RecommendedLevel(quest);
            for (const StoryLevel& level : quest.levels) {
                _files["levels/" + level.id + ".json"] =
                    LevelJson(chapter, quest, level, recommended, _checks.ReadFights(), _battlers).ToText();
                const Json road = RoadTemplate(level, things);
                CheckFinds(road, [&](const std::string& fault) { Fault(file + ": " + level.id + ": " + fault); });
                _files["levels/" + level.id + ".template.json"] = road.ToText(1);
            }
            for (const auto& [name, asset] : DialogAssets(chapter, quest, _texts, drawnAs)) {
                _files["dialogs/" + name + ".json"] = asset.ToText(1);
            }
            for (const auto& [name, talk] : quest.talks) {
                _files["sequences/" + SequenceKey(quest, name) + ".sequence.json"] =
                    TalkSequence(quest, name, talk).ToText(1);
            }
        }
    }

    void Write(const fs::path& output) {
        for (const char* folder : kFolders) {
            fs::create_directories(output / folder);
            std::vector<fs::path> old;
            for (const auto& file : fs::directory_iterator(output / folder)) {
                if (!_files.contains(folder + ("/" + file.path().filename().string()))) old.push_back(file);
            }
            for (const fs::path& file : old) fs::remove(file);
        }
        for (const auto& [name, text] : _files) {
            if (!fs::exists(output / name) || ReadFile(output / name) != text) WriteFile(output / name, text);
        }
        _report << "story: " << _files.size() << " files\n";
    }

    const fs::path _content;
    std::ostream& _report;
    const Texts _texts;
    BattleModel::BattleContent _battlers;
    StoryChecks _checks;
    std::map<std::string, std::string> _files;
    int _faults = 0;
};

}  // namespace

int PackStory(const fs::path& content, const fs::path& output, std::ostream& report) {
    return Packer(content, report).Run(output);
}

}  // namespace Pack
