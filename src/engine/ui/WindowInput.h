#pragma once

namespace Engine {

class Input;
class Window;

// Hands what is done to a window to the program's input, for as long as both live.
void ConnectInput(Window& window, Input& input);

}  // namespace Engine
