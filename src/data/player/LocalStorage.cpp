/*
 * Turns flags, dates, lists of ids and plain settings into entries of the preferences and back.
 * StoredValues does the conversion, and the storage classes for the screens add the keys. What
 * belongs to a chapter category has one key per category, built by KeyOf. Each write ends with
 * SaveSoon, and ResetTipPref deletes what belongs to the player rather than to the device.
 */
#include "data/player/LocalStorage.h"

#include "engine/core/Error.h"
#include "engine/data/Json.h"
#include "engine/text/Dates.h"

namespace Tavrin::Omber {
namespace {

constexpr std::string_view kQuality = "playerSetting.graphics.quality", kLastLogin = "metagame.lastLoginDate";
constexpr std::string_view kSelectedChapter = "SELECTED_CHPATER_OF_";  // so it is stored
constexpr std::string_view kLastSeenChapters = "LAST_SEEN_CHAPTERS_OF_", kTipChapters = "TIP_CHAPTERS_OF_";

std::string KeyOf(std::string_view prefix, ChapterCategory category) {
    // A category with the value 2 gives "TIP_CHAPTERS_OF_2". The numbers are part of what is
    // stored, so renumbering ChapterCategory would hand one category's entries to another.
    return std::string(prefix) + std::to_string(static_cast<int>(category));
}

}  // namespace

void StoredValues::SetFlag(std::string_view key, bool value) {
    // Stored as 1 or 0; Flag() takes only 1 for true.
    _preferences.SetInt(key, value);
    _preferences.SaveSoon();
}

Engine::Ticks StoredValues::Date(std::string_view key, Engine::Ticks otherwise) const {
    return Engine::ParseDate(_preferences.GetText(key)).value_or(otherwise);
}

void StoredValues::SetDate(std::string_view key, Engine::Ticks value) {
    _preferences.SetText(key, Engine::DateText(value));
    _preferences.SaveSoon();
}

StoredValues::Ids StoredValues::LoadIds(std::string_view key) const {
    const std::string text = _preferences.GetText(key);
    if (text.empty()) return {};
    try {
        return Engine::ReadJson<Ids>(text);
    } catch (const Engine::Exception&) {
        // Damaged text costs only the remembered ids. For the chapters seen last, an empty list
        // also means that RefreshTips marks none as new.
        return {};
    }
}

void StoredValues::SaveIds(std::string_view key, const Ids& ids) {
    _preferences.SetText(key, Engine::WriteJson(ids));
    _preferences.SaveSoon();
}

std::string IChapterLocalStorage::LoadSelectedChapter(ChapterCategory category) const {
    return _preferences.GetText(KeyOf(kSelectedChapter, category));
}
void IChapterLocalStorage::SaveSelectedChapter(ChapterCategory category, const std::string& chapterId) {
    _preferences.SetText(KeyOf(kSelectedChapter, category), chapterId);
    _preferences.SaveSoon();
}
StoredValues::Ids IChapterLocalStorage::LoadLastSeenChapters(ChapterCategory category) const {
    return LoadIds(KeyOf(kLastSeenChapters, category));
}
void IChapterLocalStorage::SaveLastSeenChapter(ChapterCategory category, const Ids& chapters) {
    SaveIds(KeyOf(kLastSeenChapters, category), chapters);
}
StoredValues::Ids IChapterLocalStorage::LoadTipChapters(ChapterCategory category) const {
    return LoadIds(KeyOf(kTipChapters, category));
}
void IChapterLocalStorage::SaveTipChapters(ChapterCategory category, const Ids& chapters) {
    SaveIds(KeyOf(kTipChapters, category), chapters);
}

Engine::Ticks IStoreLocalStorage::StoreLastLoginDate() const {
    const Engine::Ticks now = _clock.UtcNow();
    // Cuts off the fraction of a second, as stored dates are exact to the second only: 12:00:05.7
    // becomes 12:00:05.
    return Date(kLastLogin, now - now % Engine::kTicksPerSecond);
}

void ILocalStorage::SetMusicVolume(float volume) {
    _preferences.SetFloat("MUSIC_VOLUME_KEY", volume);
    _preferences.SaveSoon();
}
void ILocalStorage::SetSFXVolume(float volume) {
    _preferences.SetFloat("SFX_VOLUME_KEY", volume);
    _preferences.SaveSoon();
}
int ILocalStorage::GetQuality(int defaultValue) const { return _preferences.GetInt(kQuality, defaultValue); }
void ILocalStorage::SetQuality(int level) {
    _preferences.SetInt(kQuality, level);
    _preferences.SaveSoon();
}

void ILocalStorage::ResetTipPref() {
    // Volumes, quality and the banner date aren't listed, and so they outlast the reset.
    static constexpr auto kOfPlayer = std::to_array<std::string_view>(
        {"metagame.showNewRegion", kLastLogin, "itemStore.read", "mysteryStore.read", "gemStore.read",
         "resonate.readIds", "lastRankUp.readIds", "announcement.readIds", "guild.read", "POINT_EVENT_READ_KEY",
         "LAST_SEEN_SUMMON_DATE", "SUMMON_READ_KEY"});
    for (const std::string_view key : kOfPlayer) _preferences.Delete(key);
    for (const std::string_view prefix : {kSelectedChapter, kLastSeenChapters, kTipChapters}) {
        // The bare prefix is deleted as a key of its own, besides those with a category's number.
        _preferences.Delete(prefix);
        // Goes by the named values of the enum, so a new category is covered once NamesOf lists
        // it.
        for (const Engine::EnumName& category : NamesOf(ChapterCategory()).names) {
            _preferences.Delete(KeyOf(prefix, static_cast<ChapterCategory>(category.value)));
        }
    }
    _preferences.SaveSoon();
}

}  // namespace Tavrin::Omber
