#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/core/App.h"
#include "quest/preload/DialogAsset.h"

// The lines of the quest that is played, in the player's language: `Part<DialogPool>()`.
class DialogPool : public Engine::AppPart {
public:
    explicit DialogPool(Engine::App& app) : _app(app) {}

    // By a key such as "main_001_001_dialog_chinesetraditional##hour_1". A line that isn't there reads as one that
    // nobody could have written.
    DialogMessage GetDialogByKey(std::string_view key);

    // Its lines join those that are there already. The asset has been loaded ahead.
    void LoadDialogListFromBundle(std::string_view assetKey);
    // Forgets all lines.
    void Release();

private:
    Engine::App& _app;
    std::string _currentDialogAssetName;                             // also one that couldn't be had
    std::map<std::string, DialogMessage, std::less<>> _dialogTable;  // by the line's own id
};
