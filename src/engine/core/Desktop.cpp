#include "engine/core/Desktop.h"

#include <SDL_clipboard.h>
#include <SDL_error.h>
#include <SDL_misc.h>
#include <SDL_stdinc.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <ranges>

#include "engine/core/Log.h"

namespace Engine {
namespace {

// By which SDL opens pages. It takes it for a success if the program isn't there.
constexpr std::string_view kOpener = "/xdg-open";

bool HasOpener() {
    const char* const path = std::getenv("PATH");
    return std::ranges::any_of(std::views::split(std::string_view(path ? path : ""), ':'), [](const auto& folder) {
        return access((std::string(folder.begin(), folder.end()) += kOpener).c_str(), X_OK) == 0;
    });
}

}  // namespace

void Clipboard::SetText(const std::string& text) {
    if (SDL_SetClipboardText(text.c_str()) != 0) Log::Warning(std::string("nothing was copied: ") + SDL_GetError());
}

std::string Clipboard::Text() const {
    char* text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

void Browser::OpenUrl(const std::string& page) {
    const std::string address = page.starts_with('/') ? _site + page : page;
    std::string url = address;
    if (_tells && url.starts_with(_site + '/')) {
        const std::size_t end = std::min(url.find('#'), url.size());
        url.insert(end, (url.find('?') < end ? '&' : '?') + _tells());
    }
    constexpr std::array<std::string_view, 3> kSchemes{"http", "https", "market"};
    std::string scheme = url.substr(0, url.find("://"));
    std::ranges::transform(scheme, scheme.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? c + 32 : c; });
    if (std::ranges::find(kSchemes, scheme) != kSchemes.end() && scheme.size() < url.size()) {
        if (Open(url)) return;
        Log::Warning("there is no browser");
        NotOpened.Raise(address);
    } else {
        Log::Warning("this address is not opened: " + url.substr(0, url.find('?')));
    }
}

bool Browser::Open(const std::string& url) { return HasOpener() && SDL_OpenURL(url.c_str()) == 0; }

}  // namespace Engine
