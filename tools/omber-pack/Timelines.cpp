/*
 * Turns the sequences of battle skills and talks into JSON files and gathers what is wrong with
 * them. Packer::Run loads bodies and talks by name through Assets; PackBody and PackTalk make an
 * asset of each sequence, and both hand it to Add, which looks for the files it calls for and
 * queues a job to write it. The jobs run last. Faults from the checks, from exceptions and from
 * the log meet in _faults, whose size is the answer. Whoever calls Fault must have set _file and
 * the asset's name before.
 */
#include "omber-pack/Timelines.h"

#include <algorithm>
#include <ostream>
#include <set>

#include "app/Classes.h"
#include "engine/Project.h"
#include "engine/assets/Assets.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/io/Files.h"
#include "engine/render/Rig.h"
#include "engine/scene/Templates.h"
#include "omber-pack/Jobs.h"
#include "sequencer/events/CharacterEvents.h"
#include "sequencer/events/MarkerEvents.h"
#include "sequencer/players/SkillTiming.h"
#include "sequencer/targets/KAbstractOwnerTimeline.h"
#include "serialization/StoredSequence.h"

namespace Pack {
namespace {

namespace fs = std::filesystem;
using namespace Engine;
using namespace Kyrra;

// Changes with the way timelines are written.
constexpr std::string_view kVersion = "1";
constexpr const char* kFolder = "timelines";

// Where what a sequence calls for is stored.
struct Kind {
    // A key's file is folder, key and ending in a row: the music "theme" is looked for at
    // "sounds/theme.ogg". The member pointer picks the asset's list of such keys.
    std::string_view what, folder, ending;
    std::vector<std::string> KSequenceAsset::* keys;
};
constexpr Kind kKinds[] = {
    {"effect", "effects/", ".template.json", &KSequenceAsset::RefernceEffectKeys},
    {"music", "sounds/", ".ogg", &KSequenceAsset::RefernceMusicKeys},
    {"sound", "sounds/", ".ogg", &KSequenceAsset::RefernceSFXKeys},
    {"face", "art/emoticons/", ".pixels", &KSequenceAsset::RefernceEmoIconKeys},
};

template <class Visit>
void ForEachEvent(const KSequenceAsset& asset, Visit visit) {
    for (const Box<KTimeline>& timeline : asset.timelines->items) {
        for (const Box<KTrack>& track : timeline->GetTracks()) {
            for (const Box<KEvent>& event : track->GetEvents()) visit(*timeline, *event);
        }
    }
}

class Packer {
public:
    Packer(const fs::path& content, const fs::path& output, std::ostream& report)
        : _content(content), _output(output), _report(report), _jobs(output / kFolder) {}

    int Run() {
        App app;
        app.Install<Paths>(std::make_unique<PassingPaths>());
        // The pointer leads into app, which is gone when Run returns, so _assets is of use only
        // during Run.
        _assets = &app.Part<Assets>();
        _assets->AddSource(std::make_shared<FolderSource>(_output.string()));
        _assets->AddSource(std::make_shared<FolderSource>(_content.string()));
        OpenProject(app, Tavrin::Omber::RegisterGame);
        Tavrin::Omber::AddGameLoaders(app);
        // Loading may fail with no more than a line in the log. Listening makes such a line a
        // fault, so it counts in the answer.
        const Log::Listener listener([this](LogLevel level, std::string_view line) {
            if (level == LogLevel::Error) _faults.emplace(line);
        });
        for (const std::string& name : NamesIn("bodies", ".template.json")) Guarded(name, &Packer::PackBody);
        for (const std::string& name : NamesIn("sequences", ".sequence.json")) Guarded(name, &Packer::PackTalk);
        // Nothing is written before all is checked, so Add can still compare with the files of the
        // last run. Faults don't hold the writing back: a faulty sequence is queued like the
        // others.
        const int made = _jobs.Run();
        for (const std::string& fault : _faults) _report << fault << "\n";
        if (made == 0 && _faults.empty()) return 0;  // nobody waits for news of it
        _report << "timelines: " << _count << " sequences, " << made << " made, " << _faults.size() << " faults\n";
        return static_cast<int>(_faults.size());
    }

private:
    // Names come without their ending, sorted, and once only even if both roots have the file. A
    // root without the folder is passed over.
    std::set<std::string> NamesIn(std::string_view folder, std::string_view ending) const {
        std::set<std::string> names;
        for (const fs::path& root : {_content, _output}) {  // some talks are made from the story
            if (!fs::exists(root / folder)) continue;
            for (const auto& entry : fs::directory_iterator(root / folder)) {
                std::string name = entry.path().filename().string();
                if (!name.ends_with(ending)) continue;
                name.resize(name.size() - ending.size());
                names.insert(std::move(name));
            }
        }
        return names;
    }

    // An exception ends the work on this one body or talk and becomes a fault. Skills of the body
    // that were added before it stay queued.
    void Guarded(const std::string& name, void (Packer::*pack)(const std::string& name)) {
        try {
            (this->*pack)(name);
        } catch (...) {
            _faults.insert(CurrentError()->Text());
        }
    }

    void PackBody(const std::string& name) {
        const auto body = _assets->Load<Template>("bodies/" + name);
        if (!body) return;  // the log has said why
        // Fault looks up line numbers in this file, so it is set before the first check.
        _file = "bodies/" + name + ".template.json";
        const fs::path rules = _content / "battlers" / (name + ".json");
        const Json battler = fs::exists(rules) ? Json::Parse(ReadFile(rules), {.file = rules.string()}) : Json();
        const auto* skeleton = body->Root().GetInChildren<SkeletonRenderer>(true);
        for (const auto* skill : body->Root().GetAllInChildren<GamePlay::BattleSkillView>(true)) {
            const auto* sequence = skill->Object().Get<KSequence>();
            if (!sequence) continue;
            KSequenceAsset asset;
            sequence->SaveToAsset(asset);
            // The slash makes a folder for each body, as in "timelines/h0001/S1.json", and Fault
            // cuts the name there to find the skill. The checks below need the name already.
            asset.name = name + "/" + skill->Object().Name();
            CheckAnimations(asset, skeleton);
            CheckMarkers(asset, battler["skills"][skill->Object().Name()]);
            Add(asset);
        }
    }

    void PackTalk(const std::string& name) {
        const auto loaded = _assets->Load<KSequenceAsset>(name);
        if (!loaded) return;
        _file = "sequences/" + name + ".sequence.json";
        // Add takes an asset that it may change, so it gets a copy and the loaded one stays as it
        // is.
        KSequenceAsset asset = *loaded;
        Add(asset);
    }

    void Add(KSequenceAsset& asset) {
        // Has to come before the key lists are read below and before Write makes text of the
        // asset.
        StoredSequence::ListReferences(asset);
        std::string calls;
        for (const Kind& kind : kKinds) {
            for (const std::string& key : asset.*kind.keys) {
                const std::string file = std::string(kind.folder) + key + std::string(kind.ending);
                // Either root will do, since some files are made into the output folder.
                if (!fs::exists(_content / file) && !fs::exists(_output / file)) {
                    Fault(asset, key, "there is no " + std::string(kind.what) + " \"" + key + "\"");
                }
                calls += (calls.empty() ? "" : ", ") + std::string(kind.what) + " " + key;
            }
        }
        const std::string stored = StoredSequence::Write(asset), file = asset.name + ".json";
        // Decides only about the line in the report, which is left out when the packed file
        // already has the same text. Whether the file is made again is up to the job.
        if (const fs::path packed = _output / kFolder / file; !fs::exists(packed) || ReadFile(packed) != stored) {
            int events = 0;
            ForEachEvent(asset, [&](const KTimeline&, const KEvent&) { ++events; });
            _report << asset.name << ": " << events << " events, " << stored.size() << " bytes"
                    << (calls.empty() ? "" : "; " + calls) << "\n";
        }
        ++_count;
        // The key changes with the text or with kVersion. The job runs after Add has returned, so
        // it holds its own copy of the text.
        _jobs.Add(file, Key().Add(kVersion).Add(stored), [stored](const fs::path& path) { WriteFile(path, stored); });
    }

    // Of those that the caster himself plays.
    void CheckAnimations(const KSequenceAsset& asset, const SkeletonRenderer* skeleton) {
        ForEachEvent(asset, [&](const KTimeline& timeline, const KEvent& event) {
            // An event is passed over only if its timeline names an owner other than the
            // performer. A timeline without owner slots, or with too few of them, counts as the
            // caster's. The size is compared first, as the slot may not exist.
            const KAbstractOwnerTimeline* slots = timeline.AsOwnerTimeline();
            const auto owner = static_cast<std::size_t>(KAbstractOwnerTimeline::OWNER);
            if (slots && slots->TargetList().size() > owner &&
                slots->TargetList()[owner]->Type() != AbstractOwnerType::SkillPerformer) {
                return;
            }
            // The two kinds of event are cast to separately, and each has its own animationName.
            const auto* play = dynamic_cast<const KPlayRigAnimationEvent*>(&event);
            const auto* unpaused = dynamic_cast<const KPlayRigAnimationUnpausedEvent*>(&event);
            if (!play && !unpaused) return;
            const std::string& name = play ? play->animationName : unpaused->animationName;
            // A body without a skeleton has no animations, so each one played is a fault.
            if (!skeleton || !skeleton->FindAnimation(name)) {
                Fault(asset, name, "the rig has no animation \"" + name + "\"");
            }
        });
    }

    // Each effect of a skill is shown when a marker with its key is passed.
    void CheckMarkers(const KSequenceAsset& asset, const Json& units) {
        // All markers are collected before the first effect is looked up, so their order in the
        // sequence doesn't matter.
        std::set<std::string> markers;
        ForEachEvent(asset, [&](const KTimeline&, const KEvent& event) {
            if (const auto* hit = dynamic_cast<const KPlayViewActionEvent*>(&event)) markers.insert(hit->uniqueKey);
        });
        for (const Json& unit : units.Items()) {
            for (const Json& effect : unit["skillEffects"].Items()) {
                // An effect whose key is absent, empty or no text needs no marker.
                const std::string key = effect["_keyString"].IsText() ? effect["_keyString"].Text() : "";
                if (!key.empty() && !markers.contains(key)) {
                    Fault(asset, asset.name.substr(asset.name.find('/') + 1), "no marker shows \"" + key + "\"");
                }
            }
        }
    }

    // With the line where the name stands after the sequence's own.
    void Fault(const KSequenceAsset& asset, const std::string& name, const std::string& text) {
        const std::string source = ReadFile((fs::exists(_content / _file) ? _content : _output) / _file);
        // "h0001/S1" is searched for as "S1" in quotes. A talk's name without a slash is used
        // whole, because npos + 1 is 0. If the quoted name isn't found, the search for the fault's
        // name starts at the top of the file.
        const std::size_t begin = source.find('"' + asset.name.substr(asset.name.find('/') + 1) + '"');
        const std::size_t at = source.find(name, begin == std::string::npos ? 0 : begin);
        const auto lines = at == std::string::npos ? 0 : std::count(source.begin(), source.begin() + at, '\n') + 1;
        _faults.insert(_file + (lines ? ":" + std::to_string(lines) : "") + ": " + asset.name + ": " + text);
    }

    fs::path _content, _output;
    std::ostream& _report;
    Jobs _jobs;
    Assets* _assets = nullptr;
    std::string _file;  // that is being packed
    // A set, so that faults are reported in order and equal ones count once, such as an absent
    // animation that a skill plays twice.
    std::set<std::string> _faults;
    int _count = 0;
};

}  // namespace

int PackTimelines(const fs::path& content, const fs::path& output, std::ostream& report) {
    return Packer(content, output, report).Run();
}

}  // namespace Pack
