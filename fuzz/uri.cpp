#include <cstdint>
#include <cstdlib>

#include "engine/core/Error.h"
#include "engine/net/Uri.h"

// An address that was read once reads again as itself, and links on its page lead to such addresses.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    const std::string_view text(reinterpret_cast<const char*>(data), size);
    const Engine::Uri page("https://a.example/dir/page?q=1");
    try {
        const Engine::Uri link = page.Resolve(text);
        if (Engine::Uri(link.Text()) != link) std::abort();
    } catch (const Engine::Exception&) {
        // it was no address
    }
    return 0;
}
