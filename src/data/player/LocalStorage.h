#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "data/design/Enums.h"
#include "engine/core/Clock.h"
#include "engine/io/Preferences.h"

namespace Tavrin::Omber {

// The forms in which preferences are stored. Each write is saved at once. The key of what a player has read or chosen
// also belongs into ResetTipPref(), or the next player inherits it.
class StoredValues {
protected:
    using Ids = std::vector<std::string>;

    StoredValues(Engine::Preferences& preferences, const Engine::Clock& clock)
        : _preferences(preferences), _clock(clock) {}

    bool Flag(std::string_view key) const { return _preferences.GetInt(key) == 1; }
    void SetFlag(std::string_view key, bool value);
    // To the second. A text that is no date counts as missing.
    Engine::Ticks Date(std::string_view key, Engine::Ticks otherwise = Engine::kUnixEpoch) const;
    void SetDate(std::string_view key, Engine::Ticks value);
    // Empty when missing or damaged.
    Ids LoadIds(std::string_view key) const;
    void SaveIds(std::string_view key, const Ids& ids);

    Engine::Preferences& _preferences;
    const Engine::Clock& _clock;
};

// Which chapters the player has chosen, seen and not opened yet, by category.
class IChapterLocalStorage : protected StoredValues {
public:
    using StoredValues::StoredValues;
    // Empty when there is none.
    std::string LoadSelectedChapter(ChapterCategory category) const;
    void SaveSelectedChapter(ChapterCategory category, const std::string& chapterId);
    Ids LoadLastSeenChapters(ChapterCategory category) const;
    void SaveLastSeenChapter(ChapterCategory category, const Ids& chapters);
    Ids LoadTipChapters(ChapterCategory category) const;
    void SaveTipChapters(ChapterCategory category, const Ids& chapters);
    bool HasReadPointEvent() const { return Flag("POINT_EVENT_READ_KEY"); }
    void SetHasReadPointEvent(bool value) { SetFlag("POINT_EVENT_READ_KEY", value); }
};

class ISummonStorage : protected StoredValues {
public:
    using StoredValues::StoredValues;
    bool HasReadSummonPage() const { return Flag("SUMMON_READ_KEY"); }
    void SetHasReadSummonPage(bool value) { SetFlag("SUMMON_READ_KEY", value); }
    Engine::Ticks StoreLastSeenSummonDate() const { return Date("LAST_SEEN_SUMMON_DATE"); }
    void SetStoreLastSeenSummonDate(Engine::Ticks value) { SetDate("LAST_SEEN_SUMMON_DATE", value); }
};

class IStoreLocalStorage : protected StoredValues {
public:
    using StoredValues::StoredValues;
    // Now, when there was none.
    Engine::Ticks StoreLastLoginDate() const;
    void SetStoreLastLoginDate(Engine::Ticks value) { SetDate("metagame.lastLoginDate", value); }
    bool HasReadItemStore() const { return Flag("itemStore.read"); }
    void SetHasReadItemStore(bool value) { SetFlag("itemStore.read", value); }
    bool HasReadMysteryStore() const { return Flag("mysteryStore.read"); }
    void SetHasReadMysteryStore(bool value) { SetFlag("mysteryStore.read", value); }
    bool HasReadGemStore() const { return Flag("gemStore.read"); }
    void SetHasReadGemStore(bool value) { SetFlag("gemStore.read", value); }
    bool HasReadAllStores() const { return HasReadItemStore() && HasReadMysteryStore() && HasReadGemStore(); }
};

// The heroes whose resonance, or whose last rise in rank, was looked at.
class IResonateLocalStorage : protected StoredValues {
public:
    using StoredValues::StoredValues;
    Ids LoadReadIds() const { return LoadIds("resonate.readIds"); }
    void SaveReadIds(const Ids& value) { SaveIds("resonate.readIds", value); }
    Ids LoadLastRankUpReadIds() const { return LoadIds("lastRankUp.readIds"); }
    void SaveLastRankUpReadIds(const Ids& value) { SaveIds("lastRankUp.readIds", value); }
};

// The news that were read.
class IAnnouncementLocalStorage : protected StoredValues {
public:
    using StoredValues::StoredValues;
    Ids LoadReadIds() const { return LoadIds("announcement.readIds"); }
    void SaveReadIds(const Ids& value) { SaveIds("announcement.readIds", value); }
};

class IGuildStorage : protected StoredValues {
public:
    using StoredValues::StoredValues;
    bool HasReadGuild() const { return Flag("guild.read"); }
    void SetHasReadGuild(bool value) { SetFlag("guild.read", value); }
};

// The device's own settings, which also stay when the player logs out.
class ILocalStorage : protected StoredValues {
public:
    using StoredValues::StoredValues;
    float GetMusicVolume() const { return _preferences.GetFloat("MUSIC_VOLUME_KEY", 1); }
    void SetMusicVolume(float volume);
    float GetSFXVolume() const { return _preferences.GetFloat("SFX_VOLUME_KEY", 1); }
    void SetSFXVolume(float volume);
    int GetQuality(int defaultValue) const;
    void SetQuality(int level);
    Engine::Ticks BannerLastSeenDate() const { return Date("metagame.lastBannerDate"); }
    void SetBannerLastSeenDate(Engine::Ticks value) { SetDate("metagame.lastBannerDate", value); }
    // Forgets all that the player has read and chosen.
    void ResetTipPref();
    void ClearAll() { ResetTipPref(); }
};

// All that this device remembers from one run to the next. Each screen sees only the part that it owns.
class LocalStorage final : public ILocalStorage,
                           public IChapterLocalStorage,
                           public ISummonStorage,
                           public IStoreLocalStorage,
                           public IResonateLocalStorage,
                           public IAnnouncementLocalStorage,
                           public IGuildStorage {
public:
    LocalStorage(Engine::Preferences& preferences, const Engine::Clock& clock)
        : ILocalStorage(preferences, clock),
          IChapterLocalStorage(preferences, clock),
          ISummonStorage(preferences, clock),
          IStoreLocalStorage(preferences, clock),
          IResonateLocalStorage(preferences, clock),
          IAnnouncementLocalStorage(preferences, clock),
          IGuildStorage(preferences, clock) {}
};

}  // namespace Tavrin::Omber
