#include "server/Content.h"

#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "engine/data/Json.h"
#include "engine/io/Files.h"

namespace StandIn {

using namespace Engine;

void AddContent(Routes& routes, const std::string& packed) {
    routes.Get("/content/", [packed](const Call& call) {
        const std::string path = Files::JoinSafe(packed, call.Below());
        if (!Files::Exists(path)) throw Refusal("NOT_FOUND", std::string(call.Below()), 404);
        return Answer{Files::Read(path), "application/octet-stream"};
    });
}

void PublishBundles(DataTables& tables, const std::string& packed, const std::string& address) {
    struct Bundle {
        std::string name, tag;
        void Fields(FieldVisitor& v) {
            v("name", name);
            v("tag", tag);
        }
    };
    const std::string folder = packed + "/AssetBundles/", list = folder + "bundles.json";
    std::vector<std::vector<std::string>> rows;
    std::map<std::string, DataTables::File> files;
    if (Files::Exists(list)) {
        for (const Bundle& bundle : ReadJson<std::vector<Bundle>>(Files::Read(list), {.file = list})) {
            std::string file = bundle.name + ".ab";
            std::ranges::replace(file, '/', '_');
            const std::string bytes = Files::Read(folder + file);
            Md5 md5;
            md5.Add(bytes);
            files[file] = {ToHex(md5.Finish()), address + "/content/AssetBundles/" + file};
            rows.push_back({bundle.name, file, bundle.tag, std::to_string(bytes.size())});
        }
    }
    tables.Publish("android", "Assets", {"BundleName", "Ref", "Tag", "Size"}, rows, files);
}

}  // namespace StandIn
