#include "engine/assets/Bundle.h"

#include <bit>
#include <cstring>

#include "engine/core/Error.h"
#include "engine/io/Files.h"
#include "engine/io/OpenFile.h"
#include "engine/wire/Wire.h"

namespace Engine {
namespace {

static_assert(std::endian::native == std::endian::little);

constexpr char kMagic[8] = {'B', 'U', 'N', 'D', 'L', 'E', '0', '2'};

// The head, the table, the data.
struct Head {
    char magic[8];
    std::uint64_t tableLength, tableSum, dataLength;
};
static_assert(sizeof(Head) == 32);

struct DamageError final : Error {
    using Error::Error;
    std::string Code() const override { return "DOWNLOAD_DATA_CORRUPTED"; }
};

// Whoever downloads bundles checks this one again.
[[noreturn]] void RefuseBundle(const std::string& path, std::string_view fault) {
    Files::MarkAsDamaged(path);
    throw Exception(std::make_shared<const DamageError>("bundle \"" + path + "\": " + std::string(fault)));
}

std::string ReadChecked(const std::string& path, const OpenFile& bundle, std::uint64_t data,
                        const BundleTable::File& file) {
    std::string content = bundle.Read(data + file.offset, file.length);
    if (SumOfBundled(content) != file.sum) RefuseBundle(path, "\"" + file.path + "\" in it is damaged");
    return content;
}

}  // namespace

// Four sums side by side, since each waits for its last product.
std::uint64_t SumOfBundled(std::string_view bytes) {
    constexpr std::size_t kLanes = 4;
    std::array<std::uint64_t, kLanes> sums{bytes.size()};
    const auto add = [](std::uint64_t& sum, std::uint64_t word) {
        sum = (sum ^ word) * 0x9E3779B97F4A7C15;
        sum ^= sum >> 32;
    };
    std::array<std::uint64_t, kLanes> words;
    for (; bytes.size() >= sizeof words; bytes.remove_prefix(sizeof words)) {
        std::memcpy(words.data(), bytes.data(), sizeof words);
        for (std::size_t i = 0; i < kLanes; ++i) add(sums[i], words[i]);
    }
    for (const char byte : bytes) add(sums[0], static_cast<unsigned char>(byte));
    for (std::size_t i = 1; i < kLanes; ++i) add(sums[0], sums[i]);
    return sums[0];
}

Bundle::Bundle(const std::string& path) : _path(path), _file(std::make_shared<const OpenFile>(path)) { ReadTable(); }

void Bundle::Refuse(std::string_view fault) const { RefuseBundle(_path, fault); }

void Bundle::ReadTable() {
    const std::uint64_t size = _file->Size();
    Head head{};
    if (size < sizeof head) Refuse("is cut");
    std::memcpy(&head, _file->Read(0, sizeof head).data(), sizeof head);
    if (std::memcmp(head.magic, kMagic, sizeof kMagic) != 0) Refuse("is no bundle that this program reads");
    const std::uint64_t rest = size - sizeof head;
    if (head.tableLength > rest || head.dataLength != rest - head.tableLength) Refuse("is cut, or longer than it says");
    _data = sizeof head + head.tableLength;

    const std::string table = _file->Read(sizeof head, head.tableLength);
    if (SumOfBundled(table) != head.tableSum) Refuse("has a damaged table");
    try {
        ReadWire(table, _table);
    } catch (const Exception& fault) {
        Refuse(std::string("has a table that makes no sense: ") + fault.what());
    }
    std::ranges::sort(_table.files, {}, &BundleTable::File::path);
    for (const BundleTable::File& file : _table.files) {
        if (file.offset > head.dataLength || file.length > head.dataLength - file.offset) {
            Refuse("has no such place as it gives for \"" + file.path + "\"");
        }
    }
}

const BundleTable::File* Bundle::FileAt(std::string_view path) const {
    const auto file = std::ranges::lower_bound(_table.files, path, {}, &BundleTable::File::path);
    return _file && file != _table.files.end() && file->path == path ? &*file : nullptr;
}

std::optional<std::string> Bundle::Read(std::string_view path) {
    const BundleTable::File* const file = FileAt(path);
    return file ? std::optional(ReadChecked(_path, *_file, _data, *file)) : std::nullopt;
}

std::optional<LateFile> Bundle::Find(std::string_view path) {
    const BundleTable::File* const file = FileAt(path);
    if (!file) return std::nullopt;
    const std::uint64_t begin = _data + file->offset, whole = file->length;
    std::string beginning = _file->Read(begin, std::min<std::uint64_t>(whole, LateFile::kBeginning));
    // A damaged one is refused by whoever reads it.
    const bool isWhole = beginning.size() == whole && SumOfBundled(beginning) == file->sum;
    return LateFile(
        std::move(beginning),
        [bundle = _path, from = _file, data = _data, file = *file] { return ReadChecked(bundle, *from, data, file); },
        [from = _file, begin, whole](std::size_t bytes) {
            const auto length = std::min<std::uint64_t>(bytes, whole);
            return from->Read(begin + whole - length, length);
        },
        isWhole);
}

const std::string* Bundle::Find(const Names& names, std::string_view name) {
    if (const auto found = names.find(name); found != names.end()) return &found->second;
    for (const auto& [full, inProject] : names) {
        std::string_view bare = full;
        bare.remove_prefix(bare.rfind('/') + 1);
        if (bare.substr(0, bare.rfind('.')) == name) return &inProject;
    }
    return nullptr;
}

std::string WriteBundle(BundleTable table, const std::vector<std::string>& contents) {
    std::string data;
    for (std::size_t i = 0; i < table.files.size(); ++i) {
        BundleTable::File& file = table.files[i];
        file.offset = data.size();
        file.length = contents.at(i).size();
        file.sum = SumOfBundled(contents[i]);
        data += contents[i];
    }
    const std::string stored = WriteWire(table);
    Head head{.tableLength = stored.size(), .tableSum = SumOfBundled(stored), .dataLength = data.size()};
    std::memcpy(head.magic, kMagic, sizeof kMagic);
    return std::string(reinterpret_cast<const char*>(&head), sizeof head) + stored + data;
}

}  // namespace Engine
