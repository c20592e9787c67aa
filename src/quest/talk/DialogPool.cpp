#include "quest/talk/DialogPool.h"

#include <utility>

#include "assets/AssetFactory.h"
#include "engine/core/Log.h"
#include "engine/text/Format.h"
#include "engine/text/Localization.h"
#include "engine/text/Unicode.h"
#include "quest/talk/DialogNameManager.h"

using namespace Engine;
using Tavrin::Omber::AssetFactory;
using Tavrin::Omber::BrenvaleAssetType;

namespace {

constexpr std::string_view kIdSeparator = "##";
constexpr const char* kUnknownAsset = "UnknownDialogAsset";  // of a key that is none

// The asset's name, and the line's id in it.
std::pair<std::string, std::string> SplitFullDialogId(std::string_view fullId) {
    const std::size_t separator = fullId.find(kIdSeparator);
    if (separator == std::string_view::npos) return {kUnknownAsset, "-1"};
    const std::string_view rest = fullId.substr(separator + kIdSeparator.size());
    return {std::string(fullId.substr(0, separator)), std::string(rest.substr(0, rest.find(kIdSeparator)))};
}

const DialogMessage& Dummy() {
    static const DialogMessage dummy{.SpeakerName = "SpeakerUnknown",
                                     .IconName = std::string(DialogMessage::ICON_NONE),
                                     .IconLocate = DialogIconLocate::Clear,
                                     .Text = "<EmptyDialogText>"};
    return dummy;
}

}  // namespace

DialogMessage DialogPool::GetDialogByKey(std::string_view key) {
    const std::string& language = _app.Part<Localization>().Language();
    const auto [asset, id] = SplitFullDialogId(DialogNameManager::ReplaceWithLocale(FoldCase(key), language));
    if (asset == kUnknownAsset) return Log::Error(Format("dialog key [{0}] cannot be found.", key)), Dummy();
    if (_currentDialogAssetName != asset) {
        Log::Warning(Format("Reload dialog asset {0}", asset));
        LoadDialogListFromBundle(asset);
    }
    const auto line = _dialogTable.find(id);
    return line == _dialogTable.end() ? Dummy() : line->second;
}

void DialogPool::LoadDialogListFromBundle(std::string_view assetKey) {
    if (assetKey.empty()) return;
    _currentDialogAssetName = FoldCase(assetKey);
    const auto asset = _app.Part<AssetFactory>().LoadAssetFromBundle<DialogAsset>(
        BrenvaleAssetType::CutsceneDialogAsset, _currentDialogAssetName);
    if (!asset) return Log::Error(Format("dialog key [{0}] cannot be found.", _currentDialogAssetName));
    for (const DialogMessage& line : asset->Model) {
        if (line.ID.empty() || line.Text.empty()) continue;
        _dialogTable.insert_or_assign(SplitFullDialogId(FoldCase(line.ID)).second, line);
    }
}

void DialogPool::Release() {
    _currentDialogAssetName.clear();
    _dialogTable.clear();
}
