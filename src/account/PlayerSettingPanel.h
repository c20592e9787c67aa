#pragma once

#include <string>

#include "ui/common/ImageSlot.h"
#include "ui/shell/ScreenPanel.h"

namespace Engine {
class Label;
class RectTransform;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

class IPlayerSettingView {
public:
    virtual ~IPlayerSettingView() = default;
    virtual Tessel::Routine Enter(std::string playerName) = 0;
    virtual Tessel::Routine Leave() = 0;
    virtual void SetPlayerName(const std::string& playerName) = 0;
    // All experience is counted from the beginning. Where nothing is known of the next level, `expForNext` is below 1.
    virtual void UpdateExp(int level, int exp, int expStartFrom, int expForNext) = 0;
    // Ends when it is there. Where it can't be had, the one before stays.
    virtual Tessel::Routine LoadAndApplySprite(std::string portraitId) = 0;
    // Without it there is no way to OnAccountSetting.
    virtual void EnableAccountSetting(bool enabled) = 0;

    Engine::Signal<> OnChangePortrait, OnChangePlayerName, OnChangeGraphicQuality, OnChangeLanguage, OnModifyVolume,
        OnClose, OnAccountSetting, OnSidCheck;
};

// The player as others see him, beside all that he can set.
class PlayerSettingPanel final : public ScreenPanel, public IPlayerSettingView {
public:
    static constexpr const char* LINK_TO_TOS_KEY = "Metagame/tos_link";

    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m);

    Tessel::Routine Enter(std::string playerName) override;
    Tessel::Routine Leave() override { return LeaveScreen(); }
    void SetPlayerName(const std::string& playerName) override;
    void UpdateExp(int level, int exp, int expStartFrom, int expForNext) override;
    Tessel::Routine LoadAndApplySprite(std::string portraitId) override;
    void EnableAccountSetting(bool enabled) override;

    void OnClickChangeLanguage() { Press(OnChangeLanguage); }
    void OnClickModifyVolume() { Press(OnModifyVolume); }
    void OnClickGraphicQuality() { Press(OnChangeGraphicQuality); }
    void OnClickChangePlayerName() { Press(OnChangePlayerName); }
    void OnClickChangePlayerPortrait() { Press(OnChangePortrait); }
    void OnClickSidCheck() { Press(OnSidCheck); }
    void OnClickAccountSetting() { Press(OnAccountSetting); }
    // All three are told on one page of the web.
    void OnClickStaffList() { OpenTerms("#credits"); }
    void OnClickTermsOfService() { OpenTerms(); }
    void OnClickPrivacyPolicy() { OpenTerms("#privacy"); }
    void OnExit();

private:
    void Press(Engine::Signal<>& event);
    void OpenTerms(const char* part = "");

    Engine::Ref<Engine::Label> _playerNameText, _expText, _level;
    ImageSlot _portraitImage{ImageSlot::Missing::Keep};
    Engine::Ref<Engine::RectTransform> _expBar;
    Engine::Ref<Engine::SceneObject> _account;
};

}  // namespace Tavrin::Omber::GUI
