#include "app/metagame/Menu.h"
#include "app/metagame/PanelPage.h"

namespace Tavrin::Omber {
namespace {

struct SummonPage final : PanelPage<GUI::ISummonPagePresenter> {
    using PanelPage::PanelPage;
    void SetSelectedPackId(const std::string&) override {}
};

}  // namespace

std::unique_ptr<GUI::ISummonPagePresenter> MakeSummon(const Menu& menu) {
    return std::make_unique<SummonPage>(menu.Panel("Summon"));
}

}  // namespace Tavrin::Omber
