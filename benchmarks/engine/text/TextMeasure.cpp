#include "Ratio.h"
#include "engine/testing/TestApp.h"
#include "engine/text/TextLayout.h"
#include "engine/text/Unicode.h"

using namespace Engine;

// Setting a text into lines, against walking over its characters.
RATIO(text_measure) {
    TestApp app;
    const std::string text =
        "旅店永不打烊。「坐下吧，」店主說：「晚餐好了……」 <color=#a3501e>等級 12</color>，獲得 1,234 金幣！";
    return CostRatio([&] { Keep(TextLayout(text, {}, {400, 200}).PreferredSize()); },
                     [&] { Keep(CountCodePoints(text)); });
}
