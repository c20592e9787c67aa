/*
 * Holds what the title screen shows: the download's progress, the revisions of the build, the
 * start button and the question whether to leave the game. Initialize must come first, because it
 * stores the app, the check panel and the register of the back button that later calls use. Enter
 * takes the back button and plays the panel in; Leave plays it out and gives the button back. In
 * between, a press is passed on through onBackClicked.
 */
#include "app/intro/IntroPanel.h"

#include <algorithm>

#include "async/util/CommonUtility.h"
#include "engine/text/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/PanelContents.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber::GUI {

using namespace Engine;
using Tessel::Routine;

void IntroPanel::Fields(FieldVisitor& v) {
    UIPanel::Fields(v);
    v("animationObject", animationObject);
    v("_progressRoot", _progressRoot);
    v("_background", _background);
    v("_textProgress", _textProgress);
    v("_textEnvInfo", _textEnvInfo);
    v("_bar", _bar);
    v("_barAnchor0", _barAnchor0);
    v("_barAnchor1", _barAnchor1);
    v("_startButton", _startButton);
    v("_checkLeaveGameContent", _checkLeaveGameContent);
}

void IntroPanel::Initialize(App& app, CheckPanel& checkPanel, Common::IBackButtonRegister& backButtonRegister) {
    _app = &app;
    animationObject->SetActive(true);
    _startButton->Clicked.Connect(Owned(), [this] { GoToMainUI(); });
    _checkPanel = &checkPanel;
    _backButtonRegister = &backButtonRegister;
}

void IntroPanel::DisplayEnvironmentInfo(const EnvironmentInfo& info) {
    _textEnvInfo->SetText(Format("B: #{0}, C: {1}, CR: {2}, AR: {3}, GR: {4}", info.BuildNumber, info.ConfigName,
                                 info.ConfigRevision, info.AssetRevision, info.GameDataRevision));
}

void IntroPanel::DisplayProgress(std::int64_t progress, std::int64_t total) {
    // An unchanged progress costs no new text or layout. A new total alone is therefore not shown
    // until the progress moves too.
    if (progress == _progress) return;
    _progress = progress;
    const auto size = [](std::int64_t bytes) { return CommonUtility::FormatSize(static_cast<std::uint64_t>(bytes)); };
    _textProgress->SetText(size(progress) + " / " + size(total));
    // A total of zero counts as done, which also avoids dividing by it. With 50 of 200 the share
    // is 0.25, and the bar stands a quarter of the way from the first anchor to the second. The
    // clamp below keeps it between them if the progress runs past the total.
    const float share = total > 0 ? static_cast<float>(progress) / static_cast<float>(total) : 1;
    _bar->Transform().SetPosition(
        Lerp(_barAnchor0->Transform().Position(), _barAnchor1->Transform().Position(), std::clamp(share, 0.0f, 1.0f)));
}

void IntroPanel::EnableStartButton() {
    // Progress and start button take each other's place, so this belongs after the last progress.
    _progressRoot->SetActive(false);
    _startButton->Object().SetActive(true);
}

Routine IntroPanel::Enter(std::string tag) {
    // Taken before the animation, so the back button already answers while the panel comes in.
    _back = Common::BackGuard(_backButtonRegister, [panel = Ref(this)] { panel->onBackClicked.Raise(); });
    _background->SetActive(true);
    co_yield UIPanelExtensions::PlayEnter(this, std::move(tag));
}

Routine IntroPanel::Leave() {
    co_yield UIPanelExtensions::PlayLeave(this);
    // The animation takes time, and the background may have gone by the end of it, so it is
    // checked again here.
    if (_background) _background->SetActive(false);
    // Given back last, so the panel keeps the back button until it has left.
    _back.TakeBack();
}

Routine IntroPanel::CheckLeaveApplication() {
    co_yield _checkPanel->Confirm(_checkLeaveGameContent);
    // The answer is read only after Confirm has ended; anything but a yes leaves the game running.
    if (_checkPanel->Yes()) _app->Quit();
}

}  // namespace Tavrin::Omber::GUI
