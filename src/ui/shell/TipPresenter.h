#pragma once

#include <string>

#include "data/design/Enums.h"
#include "data/design/HeroData.h"

namespace Tavrin::Omber {
class IGuildStorage;
class IPlayer;
class IResonateModel;
class IStoreLocalStorage;
class ISummonStorage;
class LevelSelectInfo;
}  // namespace Tavrin::Omber

namespace Tavrin::Omber::GUI {

// Whether something new waits behind a button, which then has a red dot.
class ITipPresenter {
public:
    virtual ~ITipPresenter() = default;
    virtual bool CheckCharacterTipStatus() const = 0;
    virtual bool CheckSummonTipStatus() const = 0;
    virtual bool CheckStoreTipStatus() const = 0;
    virtual bool CheckGuildTipStatus() const = 0;
    virtual bool CheckChapterTipStatus(ChapterCategory category) const = 0;
    // The hero can rise in rank, and the player doesn't know yet.
    virtual bool HasResonateTip(const std::string& heroId) const = 0;
};

// Answers from what the device remembers, and from the player's state. TipStatusInfo brings what the server has new.
class TipPresenter final : public ITipPresenter {
public:
    // All outlive it.
    struct Sources {
        const IPlayer& player;
        const HeroTable& heroTable;
        const IResonateModel& resonateModel;
        const IStoreLocalStorage& storeLocalStorage;
        const ISummonStorage& summonStorage;
        const IGuildStorage& guildStorage;
        const LevelSelectInfo& levelSelectInfo;
    };
    explicit TipPresenter(const Sources& sources) : _sources(sources) {}

    bool CheckCharacterTipStatus() const override;
    bool CheckSummonTipStatus() const override;
    bool CheckStoreTipStatus() const override;
    bool CheckGuildTipStatus() const override;
    bool CheckChapterTipStatus(ChapterCategory category) const override;
    bool HasResonateTip(const std::string& heroId) const override;

private:
    bool CanRankUp(const std::string& heroId) const;

    const Sources _sources;
};

}  // namespace Tavrin::Omber::GUI
