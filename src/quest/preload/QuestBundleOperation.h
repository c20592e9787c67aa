#pragma once

#include <memory>
#include <string>
#include <vector>

#include "assets/AssetFactory.h"
#include "assets/loading/BaseAsyncOperation.h"
#include "quest/preload/IPreloadLevel.h"

// Loads ahead what a part of a quest will show. Whoever has made it shows its progress, and releases it once when that
// part is over. The factory outlives it, and so does a level that isn't shared.
class QuestBundleOperation : public AssetBundles::BaseAsyncOperation {
public:
    using Keys = std::vector<std::string>;
    using Factory = Tavrin::Omber::AssetFactory;

    QuestBundleOperation(Factory& factory, IPreloadLevel& level)
        : _factory(factory), _level(level), _keptLevel(level.weak_from_this().lock()) {}

    virtual void Release() = 0;

protected:
    Factory& _factory;
    IPreloadLevel& _level;

private:
    std::shared_ptr<IPreloadLevel> _keptLevel;
};

using QuestBundleOperations = std::vector<std::unique_ptr<QuestBundleOperation>>;
// One step of each, in order: an operation begins only when the one before it is half done. True while some have work
// left.
bool StepInOrder(const QuestBundleOperations& operations);
// The mean; 1 without any.
float ProgressOf(const QuestBundleOperations& operations);
int CountFinished(const std::vector<Tavrin::Omber::AssetFactory::LoadedAsset>& assets);

// A battler, and unless it only stands around what its fight will show.
class BattleCharacterBundleOperation final : public QuestBundleOperation {
public:
    BattleCharacterBundleOperation(Factory& factory, IPreloadLevel& level, std::string characterName, bool isAssistant,
                                   bool loadSequence)
        : QuestBundleOperation(factory, level),
          _name(std::move(characterName)),
          _isAssist(isAssistant),
          _loadSeq(loadSequence) {}
    void Release() override;

protected:
    Tavrin::Tessel::Routine Prepare() override;

private:
    std::string _name;
    bool _isAssist, _loadSeq;
};

// The enemies of one battle.
class EnemySetBundleOperation final : public QuestBundleOperation {
public:
    EnemySetBundleOperation(Factory& factory, IPreloadLevel& level, std::string setName)
        : QuestBundleOperation(factory, level), _name(std::move(setName)) {}
    void Release() override;

protected:
    Tavrin::Tessel::Routine Prepare() override;

private:
    QuestBundleOperations CharactersOf(const EnemySetModel& set) const;

    std::string _name;
};

// What is said in a quest; nothing for quests without a script.
class QuestDialogBundleOperation final : public QuestBundleOperation {
public:
    QuestDialogBundleOperation(Factory& factory, IPreloadLevel& level, const std::string& questName);
    void Release() override;

protected:
    Tavrin::Tessel::Routine Prepare() override;

private:
    std::string _assetName;
};

// A stored sequence with all that it plays.
class SequenceReferenceBundleOperation final : public QuestBundleOperation {
public:
    SequenceReferenceBundleOperation(Factory& factory, IPreloadLevel& level, std::string sequenceName)
        : QuestBundleOperation(factory, level), _seqName(std::move(sequenceName)) {}
    void Release() override;

protected:
    Tavrin::Tessel::Routine Prepare() override;

private:
    std::string _seqName;
};

// A cutscene with its actors.
class CutsceneReferenceBundleOperation final : public QuestBundleOperation {
public:
    CutsceneReferenceBundleOperation(Factory& factory, IPreloadLevel& level, std::string seqName, const Keys& actorKeys,
                                     Keys objKeys);
    void Release() override;

protected:
    Tavrin::Tessel::Routine Prepare() override;

private:
    SequenceReferenceBundleOperation _seqOp;
    QuestBundleOperations _actorOps;
    Keys _actorObjKeys;
};

// What a quest needs from its beginning to its end.
class QuestDataBundleOperation final : public QuestBundleOperation {
public:
    // Throws without any friend; empty places count.
    QuestDataBundleOperation(Factory& factory, IPreloadLevel& level, const std::string& questName,
                             std::string sceneName, Keys dropItemImageKeys, const Keys& friendBattlerList,
                             const Keys& friendAssistantList);
    void Release() override;

protected:
    Tavrin::Tessel::Routine Prepare() override;

private:
    std::string _sceneName;
    Keys _refSummaryFigureM, _refAssistSDData, _refOffsetData, _refMusicData, _refEffectData, _refDropItemImageData;
    QuestBundleOperations _friendOps;
    QuestDialogBundleOperation _dialogOp;
};
