#pragma once

#include "async/executors/Routine.h"
#include "data/player/SummonModel.h"
#include "ui/shell/PanelContents.h"

class CheckPanel;

namespace Tavrin::Tessel {
template <class T>
class IReturn;
}

namespace Tavrin::Omber::GUI {

// Asks whether one hero is to be called, or ten, and says what that costs.
class CheckRollContent final : public PanelContent {
public:
    void Fields(Engine::FieldVisitor& v) override;

    // Whether the player wants it at this price.
    Tessel::Routine Ask(CheckPanel& question, RollType type, int oneRollPrice, int tenRollPrice,
                        Tessel::IReturn<bool>& yes);

private:
    void Display(const char* times, int price, const Engine::AssetRef<Engine::Sprite>& picture);

    Engine::Ref<Engine::LocalizedParams> _params;
    Engine::Ref<Engine::Image> itemImage;
    Engine::AssetRef<Engine::Sprite> item1, item2;
};

}  // namespace Tavrin::Omber::GUI
