#pragma once

#include <array>
#include <string>

#include "ui/shell/PanelContents.h"

namespace Engine {
class Label;
}

namespace Tavrin::Omber::GUI {

class RankImageView;
class TextCJKWrapping;
struct HeroInformationViewData;
struct RankUpDifferenceData;

// What a hero has gained with a step in rank.
class HeroRankUpStrengtheningContent final : public PanelContent {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void SetRankUpInfo(const HeroInformationViewData& now, const RankUpDifferenceData& difference);

private:
    // A value as it was, and its gain.
    struct Value {
        Engine::Ref<Engine::Label> original, diff;

        void Fields(Engine::FieldVisitor& v);
        void Show(int now, int gain) const;
    };

    Engine::Ref<Engine::SceneObject> _basicRankUpView, _hyperRankUpView;  // for whole ranks, and for steps within one
    Engine::Ref<RankImageView> _prevRankImage, _curRankImage;
    Engine::Ref<Engine::Label> _subRank, _subRankDiff;
    Value _hp, _atk, _revive;
};

// One of her skills, as it was and as it is now.
class HeroRankUpSkillContent final : public PanelContent {
public:
    void Fields(Engine::FieldVisitor& v) override;

    // The skills of one, two and four stones, and the one that always acts.
    void SetSkillIndex(int index);
    void SetOriginalSkill(const std::string& nameKey, const std::string& descriptionKey, int heroAtk) {
        _original.Show(nameKey, descriptionKey, heroAtk);
    }
    void SetNewSkill(const std::string& nameKey, const std::string& descriptionKey, int heroAtk) {
        _new.Show(nameKey, descriptionKey, heroAtk);
    }

private:
    struct Skill {
        Engine::Ref<Engine::LocalizedText> name, description;
        Engine::Ref<TextCJKWrapping> wrapping;

        void Fields(Engine::FieldVisitor& v);
        void Show(const std::string& nameKey, const std::string& descriptionKey, int heroAtk) const;
    };

    std::array<Engine::Ref<Engine::SceneObject>, 4> _titles;
    Skill _original, _new;
};

// Her figure in the clothes before, and in the new ones.
class HeroRankUpSkinContent final : public PanelContent {
public:
    void Fields(Engine::FieldVisitor& v) override;

private:
    Engine::Ref<Engine::Image> _orignalImage, _newImage;
};

// A star that is won. Its clip calls these in turn.
class HeroRankUpStar final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m);

    void Initialize() { Show(true, false, false); }
    void FillStar() { Show(false, true, false); }
    void HighlightStar() { Show(false, true, true); }

private:
    void Show(bool frame, bool star, bool glow);

    Engine::Ref<Engine::SceneObject> _starFrame, _star, _starGlowFrame;
};

}  // namespace Tavrin::Omber::GUI
