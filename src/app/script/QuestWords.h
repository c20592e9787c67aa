#pragma once

namespace Tavrin::Omber {

class Script;

// A quest from wherever it is to its next event, or straight to its end.
void AddQuestWords(Script& script);

}  // namespace Tavrin::Omber
