#pragma once

#include "ui/shell/PanelContents.h"

namespace Tavrin::Omber::GUI {

// Asks whether one hero is to be called, or ten, and says what that costs.
class CheckRollContent final : public PanelContent {
public:
    void Fields(Engine::FieldVisitor& v) override;

    void ShowOneRoll(int price);
    void ShowTenRoll(int price);

private:
    void Display(const char* times, int price, const Engine::AssetRef<Engine::Sprite>& picture);

    Engine::Ref<Engine::LocalizedParams> _params;
    Engine::Ref<Engine::Image> itemImage;
    Engine::AssetRef<Engine::Sprite> item1, item2;
};

}  // namespace Tavrin::Omber::GUI
