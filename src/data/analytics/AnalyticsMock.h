#pragma once

#include "data/analytics/ZentoAnalytics.h"

namespace Tavrin::Omber::Analytics {

// For tests and sample pages.
class AnalyticsMock : public ZentoAnalytics {};

}  // namespace Tavrin::Omber::Analytics
