#pragma once

#include <string>
#include <utility>

#include "ui/shell/TabPage.h"
#include "ui/shell/UIPanel.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber {

// A tab that only shows its panel.
template <class Base>
class PanelPage : public GUI::TabPage<Base> {
public:
    explicit PanelPage(UIPanel& panel) : _panel(panel) {}

protected:
    Tessel::Routine Enter(std::string tag) override {
        return GUI::UIPanelExtensions::PlayEnter(&_panel, std::move(tag));
    }
    Tessel::Routine Leave(std::string tag) override {
        return GUI::UIPanelExtensions::PlayLeave(&_panel, std::move(tag));
    }

private:
    UIPanel& _panel;
};

}  // namespace Tavrin::Omber
