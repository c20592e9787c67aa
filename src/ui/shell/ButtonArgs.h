#pragma once

#include <string>
#include <utility>

// How a dialog shows one of its buttons: ButtonArgs::Default().WithKey("Store/buy").Enable(canBuy)
struct ButtonArgs {
    static constexpr const char* DEFAULT_CONFIRM_KEY = "Metagame/confirm";
    static constexpr const char* DEFAULT_CANCEL_KEY = "Metagame/cancel";

    std::string LocalizedTextKey;  // a term; empty: the dialog's own
    bool Interactable = true;

    static ButtonArgs Default() { return {}; }
    ButtonArgs WithKey(std::string key) const { return {std::move(key), Interactable}; }
    ButtonArgs Enable(bool value) const { return {LocalizedTextKey, value}; }
};
