#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/data/Fields.h"

namespace Engine {

class OpenFile;

// What a bundle says of itself.
struct BundleTable {
    // A file of the project that the bundle carries.
    struct File {
        std::string path;
        std::uint64_t offset = 0, length = 0;  // in the bundle's data
        std::uint64_t sum = 0;                 // shows damage

        void Fields(FieldVisitor& v) {
            v({"path", 1}, path);
            v({"offset", 2}, offset);
            v({"length", 3}, length);
            v({"sum", 4}, sum);
        }
    };

    std::string name;
    std::vector<File> files;
    // Full names, with the names by which the project's files refer to them.
    std::map<std::string, std::string, std::less<>> assets, scenes;

    void Fields(FieldVisitor& v) {
        v({"name", 1}, name);
        v({"files", 2}, files);
        v({"assets", 3}, assets);
        v({"scenes", 4}, scenes);
    }
};

// A file that carries a part of the project: everything is read from it when it is needed, and checked then.
class Bundle : public IAssetSource {
public:
    // Reads the table, on any thread. Throws when the file is missing, cut or no bundle.
    explicit Bundle(const std::string& path);

    // Whoever still has it finds no files any more. Those that were found before can be read all the same.
    void Close() { _file.reset(); }

    const std::string& Name() const { return _table.name; }
    const BundleTable& Table() const { return _table; }

    // Throws when the file has changed since it was written.
    std::optional<std::string> Read(std::string_view path) override;
    std::optional<LateFile> Find(std::string_view path) override;

    // The name in the project of an asset or a scene, by its full name or the last part of it without the ending. None
    // when it isn't here.
    const std::string* FindAsset(std::string_view name) const { return Find(_table.assets, name); }
    const std::string* FindScene(std::string_view name) const { return Find(_table.scenes, name); }

private:
    using Names = std::map<std::string, std::string, std::less<>>;
    static const std::string* Find(const Names& names, std::string_view name);

    void ReadTable();
    // None when it isn't here.
    const BundleTable::File* FileAt(std::string_view path) const;
    [[noreturn]] void Refuse(std::string_view fault) const;

    std::string _path;
    std::shared_ptr<const OpenFile> _file;  // none once it is closed
    std::uint64_t _data = 0;                // where it begins
    BundleTable _table;
};

// Tells whether the table or a file was damaged: any change of eight bytes changes it. It costs little beside reading.
std::uint64_t SumOfBundled(std::string_view bytes);

// The bytes of a bundle. The contents belong to the table's files, in their order; places and sums are filled in.
std::string WriteBundle(BundleTable table, const std::vector<std::string>& contents);

}  // namespace Engine
