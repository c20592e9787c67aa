#include "app/SamplePages.h"

#include <algorithm>

#include "app/PanelsPage.h"
#include "app/WidgetsPage.h"

namespace Tavrin::Omber {
namespace {

constexpr SamplePage kPages[] = {
    {"pages/panels", RunPanelsPage},
    {"pages/widgets", RunWidgetsPage},
};

}  // namespace

const SamplePage* FindSamplePage(std::string_view name) {
    const auto found = std::ranges::find(kPages, name, &SamplePage::name);
    return found == std::end(kPages) ? nullptr : found;
}

}  // namespace Tavrin::Omber
