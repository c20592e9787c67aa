#pragma once

#include <memory>
#include <string>

#include "async/executors/Executor.h"
#include "engine/core/Clock.h"
#include "engine/scene/Component.h"
#include "ui/shell/PageServices.h"

namespace Tavrin::Omber::GUI {

// The large picture of a page that is seldom open: it isn't kept with the menus, but comes when the page does, and goes
// with it. Beside a CanvasGroup, by which it appears.
class PageScenery final : public Engine::Component, public PagePart {
public:
    void Fields(Engine::FieldVisitor& v) override { v("_mainImage", _mainImage); }
    void OnUpdate() override { _executor.Resume(Clock().Delta()); }
    void OnDestroy() override;
    void Initialize(const PageServices& services) override;

private:
    Tessel::Routine Load();

    std::string _mainImage;  // its key
    std::shared_ptr<Dunmore::IAssetSession> _assets;
    Tessel::Executor _executor{*this};
};

}  // namespace Tavrin::Omber::GUI
