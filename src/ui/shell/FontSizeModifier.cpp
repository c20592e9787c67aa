#include "ui/shell/FontSizeModifier.h"

#include <cmath>

#include "engine/text/Localization.h"
#include "engine/text/LocalizedText.h"
#include "engine/text/MeshText.h"
#include "engine/ui/Label.h"

namespace Tavrin::Omber::GUI {

void FontSizeModifier::FontSizeSetting::Fields(Engine::FieldVisitor& v) {
    v("isOverride", isOverride);
    v("fontSize", fontSize);
    v("autoSize", autoSize);
    v("minSize", minSize);
    v("maxSize", maxSize);
    v("WD", WD);
    v("spacingCharacter", spacingCharacter);
    v("spacingLine", spacingLine);
    v("spacingParagraph", spacingParagraph);
}

void FontSizeModifier::Fields(Engine::FieldVisitor& v) {
    v("chineseSetting", chineseSetting);
    v("englishSetting", englishSetting);
}

void FontSizeModifier::OnCreate() {
    text = Get<Engine::Label>();
    MeshText = Get<Engine::MeshText>();
    chineseSetting.isOverride = true;
    for (FontSizeSetting* setting : {&chineseSetting, &englishSetting}) {
        if (setting->fontSize <= 0) LoadSettingFromGameObject(*setting);
    }
    if (auto* localized = Get<Engine::LocalizedText>()) {
        localized->OnLocalized.Connect(Owned(), [this] { ChangeFontSize(); });
    }
}

void FontSizeModifier::OnEnable() { ChangeFontSize(); }

void FontSizeModifier::LoadSettingFromGameObject(FontSizeSetting& setting) const {
    if (!text && !MeshText) return;
    const Engine::TextSettings& from = MeshText ? MeshText->Settings() : text->Settings();
    setting.fontSize = from.size;
    setting.minSize = from.minSize;
    setting.maxSize = from.maxSize;
    setting.spacingLine = from.lineSpacing;
    if (!MeshText) return;
    setting.WD = from.widthAdjustment;
    setting.spacingCharacter = from.characterSpacing;
    setting.spacingParagraph = from.paragraphSpacing;
}

void FontSizeModifier::ChangeFontSize() {
    const bool isEnglish = Part<Engine::Localization>().Language() == "English";
    const FontSizeSetting& setting = isEnglish && englishSetting.isOverride ? englishSetting : chineseSetting;
    const auto apply = [&](Engine::TextSettings& to) {
        to.size = MeshText ? setting.fontSize : std::trunc(setting.fontSize);
        to.bestFit = setting.autoSize;
        to.minSize = setting.minSize;
        to.maxSize = setting.maxSize;
        to.lineSpacing = setting.spacingLine;
        if (!MeshText) return;
        to.widthAdjustment = setting.WD;
        to.characterSpacing = setting.spacingCharacter;
        to.paragraphSpacing = setting.spacingParagraph;
    };
    if (MeshText) {
        MeshText->Change(apply);
    } else if (text) {
        text->Change(apply);
    }
}

}  // namespace Tavrin::Omber::GUI
