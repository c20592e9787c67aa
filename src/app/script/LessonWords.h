#pragma once

namespace Tavrin::Omber {

class Script;

// The lessons of the menus, for somebody who only sees pictures and can only touch.
void AddLessonWords(Script& script);

}  // namespace Tavrin::Omber
