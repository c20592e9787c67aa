/*
 * Shows the terms of service and waits until the player accepts them. Initialize has to run before
 * Show: it finds the parts by name, connects them and brings the accept button in line with the
 * toggle. From then on the toggle decides whether the button can be pressed, and pressing it sets
 * the flag that Show checks once a frame.
 */
#include "app/intro/FirstLoginPanel.h"

#include "engine/core/Desktop.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/text/Localization.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"

namespace Tavrin::Omber::GUI {

using namespace Engine;
using Tessel::NextFrame;
using Tessel::Routine;

namespace {

// Returns the first child that has both the type and the name. A missing part throws here, with
// its name, so Initialize never stores an empty one.
template <class T>
T& FindPart(const SceneObject& panel, std::string_view name) {
    for (T* part : panel.GetAllInChildren<T>(true)) {
        if (part->Name() == name) return *part;
    }
    throw Exception("the panel of the terms has no \"" + std::string(name) + "\"");
}

}  // namespace

void FirstLoginPanel::Fields(FieldVisitor& v) {
    UIPanel::Fields(v);
    v("BlueAcceptButton", BlueAcceptButton);
}

void FirstLoginPanel::Initialize() {
    acceptButton = &FindPart<Button>(Object(), "AcceptButton");
    tosLinkButton = &FindPart<Button>(Object(), "ToSLink");
    agreeToggle = &FindPart<Toggle>(Object(), "IAgreeToggle");
    acceptButtonFX = &FindPart<Image>(Object(), "AcceptButtonFX");
    acceptButton->Clicked.Connect(Owned(), [this] { OnClickAcceptButton(); });
    tosLinkButton->Clicked.Connect(Owned(), [this] { OnClickToSLinkButton(); });
    agreeToggle->Changed.Connect(Owned(), [this](bool) { OnToggleAgreeButton(); });
    // Called once by hand, since the handler above runs only on a change and the button must fit
    // the toggle from the start.
    OnToggleAgreeButton();
}

void FirstLoginPanel::OnToggleAgreeButton() {
    Image& button = *acceptButton->Get<Image>();
    // Remembered only the first time, before SetSprite below replaces it. A later call could find
    // the blue sprite here and would lose the plain one.
    if (!originAcceptButton) originAcceptButton = button.Sprite();
    const bool agrees = agreeToggle->IsOn();
    acceptButton->SetInteractable(agrees);
    acceptButtonFX->SetEnabled(agrees);
    button.SetSprite(agrees ? BlueAcceptButton : originAcceptButton);
}

void FirstLoginPanel::OnClickToSLinkButton() {
    // The link is looked up as a text, so each language can have an address of its own.
    const std::string address = Part<Localization>().TranslateOrTerm(LINK_TO_TOS_KEY);
    Log::Debug("open url: " + address);
    Part<Browser>().OpenUrl(address);
}

Routine FirstLoginPanel::Show() {
    Object().SetActive(true);
    while (!_leave && IsPresent()) co_yield NextFrame;
    // The loop also ends when the panel has gone in the meantime, and then there is no object left
    // to hide.
    if (IsPresent()) Object().SetActive(false);
}

}  // namespace Tavrin::Omber::GUI
