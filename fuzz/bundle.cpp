#include <sys/mman.h>
#include <unistd.h>
#include <zlib.h>

#include <cstring>

#include "engine/assets/Bundle.h"
#include "engine/core/Error.h"

using namespace Engine;

namespace {

void ReadAll(std::string_view bytes) {
    static const int file = memfd_create("bundle", MFD_CLOEXEC);
    static const std::string path = "/proc/self/fd/" + std::to_string(file);
    if (ftruncate(file, 0) != 0 || pwrite(file, bytes.data(), bytes.size(), 0) != std::ssize(bytes)) return;
    try {
        Bundle bundle(path);
        for (const BundleTable::File& entry : bundle.Table().files) {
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

// As much of the bytes as "length" says are the table: a head that fits them leads past the first checks.
std::string WithHead(std::string_view bytes, std::uint32_t length) {
    std::string head = WriteBundle({}, {}).substr(0, 24);
    const auto sum = static_cast<std::uint32_t>(crc32(0, reinterpret_cast<const Bytef*>(bytes.data()), length));
    const std::uint64_t rest = bytes.size() - length;
    std::memcpy(head.data() + 8, &length, sizeof length);
    std::memcpy(head.data() + 12, &sum, sizeof sum);
    std::memcpy(head.data() + 16, &rest, sizeof rest);
    return head.append(bytes);
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    const std::string_view bytes(reinterpret_cast<const char*>(data), size);
    ReadAll(bytes);
    ReadAll(WithHead(bytes, static_cast<std::uint32_t>(std::min(size, bytes.rfind('}') + 1))));
    return 0;
}
