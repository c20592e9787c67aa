#pragma once

#include "engine/scene/Component.h"

namespace Engine {
class Label;
class MeshText;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

// Sets the text beside it in another size for English than for all other languages.
class FontSizeModifier : public Engine::Component {
public:
    struct FontSizeSetting {
        bool isOverride = false;  // else the Chinese one counts
        float fontSize = 0;       // 0: all as the text has it
        bool autoSize = false;
        float minSize = 0, maxSize = 0;
        float WD = 0;  // percent by which characters may be narrower
        float spacingCharacter = 0, spacingLine = 0, spacingParagraph = 0;

        void Fields(Engine::FieldVisitor& v);
    };
    FontSizeSetting chineseSetting, englishSetting;

    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;
    void OnEnable() override;

    void ChangeFontSize();
    void LoadChineseSettingFromGameObject() { LoadSettingFromGameObject(chineseSetting); }

private:
    void LoadSettingFromGameObject(FontSizeSetting& setting) const;

    Engine::Ref<Engine::Label> text;
    Engine::Ref<Engine::MeshText> MeshText;
};

}  // namespace Tavrin::Omber::GUI
