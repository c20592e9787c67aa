#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/scene/Component.h"
#include "engine/text/ITextFollower.h"

namespace Engine {
class Label;
}

namespace Tavrin::Omber::GUI {

// Breaks the lines of the text beside it by the rules of Chinese, Japanese and Korean. English is left to the text.
class TextCJKWrapping : public Engine::Component, public Engine::ITextFollower {
public:
    // Applied to a translation before its lines are broken.
    std::function<std::string(std::string)> PreProcess;

    void OnCreate() override;
    void OnEnable() override { Wrap(); }
    void OnRectChanged() override { Wrap(); }
    void OnTextChanged() override;

    std::string GetWrappedStringInCurrentLanguage(std::string_view text);

private:
    void Wrap();
    void WrapText();
    void ProcessWrappingByLocalize(std::string& translation);

    Engine::Ref<Engine::Label> _text;
    std::string _source, _wrapped;  // the last text, as it was given and as it is shown
};

}  // namespace Tavrin::Omber::GUI
