#pragma once

#include <string>

#include "data/player/StoreEntity.h"
#include "engine/data/AssetRef.h"
#include "engine/scene/Component.h"
#include "ui/shell/IPanelContent.h"

namespace Engine {
class Image;
class Label;
class LocalizedParams;
class LocalizedText;
class Sprite;
}  // namespace Engine

// Base of what dialogs show: an object that is switched on and off.
class PanelContent : public Engine::Component, public IPanelContent {
public:
    void Show() override { Object().SetActive(true); }
    void EndShow() override { Object().SetActive(false); }
    Engine::SceneObject* Parent() const override { return Object().Parent(); }
    void SetParent(Engine::SceneObject* parent) override { Object().SetParent(parent); }
};

// Texts and pictures that stay as they were laid out.
class CommonContent : public PanelContent {};

// What somebody is about to buy.
class CheckBuyContent : public PanelContent {
public:
    Engine::Ref<Engine::Image> itemImage;
    std::string keyNamePrefix, keyDescriptionPrefix;

    void Fields(Engine::FieldVisitor& v) override;

    // With how many one gets of it, as on its shelf.
    void SetItemImage(Engine::AssetRef<Engine::Sprite> sprite, std::string count = {});
    void DisplayItemInfo(std::string nameKey, std::string descKey);
    void DisplayPrice(int value, Tavrin::Omber::StoreCurrency currency, bool canBuy);
    // In the money that the page shows.
    void DisplayPrice(int value, bool canBuy);
    // In real money, as the store writes it.
    void DisplayPrice(std::string value);

private:
    Engine::Ref<Engine::LocalizedText> _itemNameLoc, _itemDescLoc, _priceLoc;
    Engine::Ref<Engine::LocalizedParams> _locParams;
    Engine::Ref<Engine::Label> _count;  // may be none
};

// Says what the player has too little of.
class InsufficientContent : public PanelContent {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void DisplayContent(std::string key);

private:
    Engine::Ref<Engine::LocalizedText> _content;
};

// What it costs to have a store's shelves filled anew.
class RefreshStoreContent : public PanelContent {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void Display(int price, std::string currencyIconName, int times, bool isValid);

private:
    Engine::Ref<Engine::LocalizedParams> _locParams;
};

// A hero who was summoned again, and what came of it.
class SummonSummaryContent : public PanelContent {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void SetParam(std::string heroNameKey, int rankBefore, int rankAfter, std::string itemNameKey,
                  int returnedItemCount);

private:
    Engine::Ref<Engine::LocalizedParams> _localizationParamsManager;
};
