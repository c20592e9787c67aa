#include "app/Pages.h"

#include <algorithm>

#include "async/executors/Coroutine.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/render/PictureLoads.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "ui/shell/UIPanel.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber {

using namespace Engine;
using GUI::UIPanelExtensions::PlayEnter;
using GUI::UIPanelExtensions::PlayLeave;
using Tessel::Coroutine;
using Tessel::NextFrame;

namespace {

constexpr Color kCurtain{0.15f, 0.05f, 0.21f, 1};
constexpr int kCurtainOrder = 1000;

}  // namespace

Pages::Pages(App& app) : _app(app) {
    SceneObject* object = SceneObject::Create("Curtain", nullptr, Space::Rect);
    object->KeepAcrossScenes();
    object->AddComponent<Canvas>()->SetSortingOrder(kCurtainOrder);
    SceneObject* cloth = SceneObject::Create("Cloth", object);
    cloth->Rect()->SetAnchors({0, 0}, {1, 1});
    cloth->Rect()->SetSizeDelta({0, 0});
    _curtain = cloth->AddComponent<Image>();
    _curtain->SetColor(kCurtain);
    _curtain->SetCatchesPointer(true);
}

Routine Pages::MoveCurtain(float alpha, float seconds) {
    _curtain->Object().SetActive(true);
    const float from = _curtain->Color().a;
    for (float time = 0; time < seconds;) {
        co_yield NextFrame;
        time += Coroutine::Delta();
        const float left = 1 - std::min(time / seconds, 1.0f);
        Color color = kCurtain;
        color.a = Lerp(alpha, from, left * left);  // fast, then slow, as the page behind it moves
        _curtain->SetColor(color);
    }
    // What nobody sees costs nothing, and lets the pointer through.
    _curtain->Object().SetActive(alpha > 0);
}

Routine Pages::Show(std::string name, std::function<void(SceneObject& page)> fill) {
    const auto source = _app.Part<Assets>().Load<Template>("pages/" + name);
    if (!source) co_return;
    if (_page) {
        if (auto* const panel = _page->Get<UIPanel>()) co_yield Coroutine::Spawn(PlayLeave(panel));
        co_yield MoveCurtain(1, 0.2f);
        Destroy(_page.Get());
    }
    _source = source;  // the page's own assets stay as long as it does
    while (!_app.Part<PictureLoads>().AreReady()) co_yield NextFrame;
    _page = Instantiate(source);
    if (fill) fill(*_page);
    co_yield NextFrame;  // the page has found its sizes
    if (auto* const panel = _page->Get<UIPanel>()) co_yield Coroutine::Spawn(PlayEnter(panel));
    co_yield MoveCurtain(0, 0.3f);
}

Routine Pages::WaitForButton(std::string path) {
    _wentBack = false;
    SceneObject* object = _page ? _page->FindChild(path) : nullptr;
    auto* button = object ? object->Get<Button>() : nullptr;
    if (!button) Log::Error("the page has no button \"" + path + "\"");
    Connections connections;
    bool clicked = false;
    if (button) button->Clicked.Connect(connections, [&clicked] { clicked = true; });
    while (!clicked && !_wentBack) {
        co_yield NextFrame;
        _wentBack = _app.Part<Input>().WentDown(InputKey::Back);
    }
}

}  // namespace Tavrin::Omber
