#include "engine/core/Desktop.h"

#include <SDL_clipboard.h>
#include <SDL_error.h>
#include <SDL_misc.h>
#include <SDL_stdinc.h>

#include <algorithm>
#include <array>

#include "engine/core/Log.h"

namespace Engine {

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
    std::string url = page.starts_with('/') ? _site + page : page;
    if (_tells && url.starts_with(_site + '/')) {
        const std::size_t end = std::min(url.find('#'), url.size());
        url.insert(end, (url.find('?') < end ? '&' : '?') + _tells());
    }
    constexpr std::array<std::string_view, 3> kSchemes{"http", "https", "market"};
    std::string scheme = url.substr(0, url.find("://"));
    std::ranges::transform(scheme, scheme.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? c + 32 : c; });
    if (std::ranges::find(kSchemes, scheme) != kSchemes.end() && scheme.size() < url.size()) {
        Open(url);
    } else {
        Log::Warning("this address is not opened: " + url.substr(0, url.find('?')));
    }
}

void Browser::Open(const std::string& url) {
    if (SDL_OpenURL(url.c_str()) != 0) Log::Warning(std::string("the browser didn't open: ") + SDL_GetError());
}

}  // namespace Engine
