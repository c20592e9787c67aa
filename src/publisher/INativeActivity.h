#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Tavrin::Omber {

// The publisher's own part of the device: it shows his windows. What comes of them is told to the program's entry
// component.
class INativeActivity {
public:
    virtual ~INativeActivity() = default;
    // "doLogin", "doPay" and others; see SDKMain.
    virtual void Call(std::string_view method, const std::vector<std::string>& arguments) = 0;
};

}  // namespace Tavrin::Omber
