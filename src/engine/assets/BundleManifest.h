#pragma once

#include <string>
#include <vector>

#include "engine/data/AssetRef.h"

namespace Engine {

// All bundles that belong together, in a fixed order. One called "x.hd" is a variant of "x".
class BundleManifest : public Asset {
public:
    struct Entry {
        std::string name;
        std::vector<std::string> dependencies;  // direct and indirect ones

        void Fields(FieldVisitor& v) {
            v("name", name);
            v("dependencies", dependencies);
        }
    };
    std::vector<Entry> bundles;

    void Fields(FieldVisitor& v) { v("bundles", bundles); }
};

}  // namespace Engine
