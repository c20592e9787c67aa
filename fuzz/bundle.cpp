/*
 * Gives each input to the bundle reader twice, once as it is and once behind a head made to fit
 * it. Bundle opens a path, so the bytes go through an in-memory file reached under /proc/self/fd,
 * which ties this to Linux. An exception is a normal end.
 */
#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>

#include "engine/assets/Bundle.h"
#include "engine/core/Error.h"

using namespace Engine;

namespace {

void ReadAll(std::string_view bytes) {
    static const int file = memfd_create("bundle", MFD_CLOEXEC);
    static const std::string path = "/proc/self/fd/" + std::to_string(file);
    // The file is reused, so it is emptied first; otherwise a short input would keep the tail of a
    // longer one.
    if (ftruncate(file, 0) != 0 || pwrite(file, bytes.data(), bytes.size(), 0) != std::ssize(bytes)) return;
    try {
        Bundle bundle(path);
        for (const BundleTable::File& entry : bundle.Table().files) {
            // Caught for each entry, so that one unreadable file doesn't keep the others from
            // being tried.
            try {
                bundle.Read(entry.path);
            } catch (const Exception&) {
            }
        }
        bundle.FindAsset("a");
        bundle.FindScene("a");
    } catch (const Exception&) {
    }
}

// So much of the bytes is the table: a head that fits them leads past the first checks.
std::string WithHead(std::string_view bytes, std::size_t length) {
    const std::uint64_t head[] = {length, SumOfBundled(bytes.substr(0, length)), bytes.size() - length};
    return WriteBundle({}, {}).substr(0, 8).append(reinterpret_cast<const char*>(head), sizeof head).append(bytes);
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    const std::string_view bytes(reinterpret_cast<const char*>(data), size);
    ReadAll(bytes);
    // The last byte tells how many follow the table.
    const std::size_t after = bytes.empty() ? 0 : std::min<std::size_t>(bytes.size(), bytes.back() & 0xFF);
    // For 100 bytes that end in 10, the table is the first 90. The min above keeps this from going
    // below zero.
    ReadAll(WithHead(bytes, bytes.size() - after));
    return 0;
}
