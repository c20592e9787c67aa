#pragma once

namespace Look {

// Names the texts on the screen that leave their rectangles, and the characters that no font has.
void CheckTexts();

}  // namespace Look
