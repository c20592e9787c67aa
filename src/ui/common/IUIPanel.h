#pragma once

#include <string>

// A page or window, for those who come from it or go to it.
class IUIPanel {
public:
    virtual ~IUIPanel() = default;

    // The short name of its class, such as "MainPagePanel".
    virtual std::string GetPanelId() const = 0;
    // For panels that a navigator shows.
    virtual void ShowPanel(IUIPanel* fromPanel) = 0;
    virtual void ClosePanel(IUIPanel* toPanel) = 0;
};
