#pragma once

#include <limits>
#include <map>

#include "guild/common/TipEventSender.h"

namespace Tavrin::Omber::GUI {
class ItemInfo;
}

namespace Tavrin::Omber::GUI::Guild {

// Opens a bubble over whatever tip sender is held. Not twice in a short while.
class ItemTips : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;

    // For the texts that name it.
    void SetParameter(const std::string& name, std::string value) { _parameters[name] = std::move(value); }

private:
    void Show(const TipEventSender::LocalizeParams& text, const Engine::Box3& bounds);

    std::vector<Engine::Ref<TipEventSender>> _tipEventSenders;
    Engine::Ref<ItemInfo> _itemInfoPanel;
    Engine::Vector2 _direction{0, 1};  // in which the bubble lies
    float _width = 477;
    float _interval = 0.8f;  // seconds from one bubble to the next, at least
    std::map<std::string, std::string> _parameters;
    double _lastShown = -std::numeric_limits<double>::infinity();
};

}  // namespace Tavrin::Omber::GUI::Guild
