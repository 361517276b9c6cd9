// Builds a small bundle in one line: PackBundle("ui.ab", {{"hello", "text", "hi"}}).
#pragma once

#include "engine/files/ZipWriter.h"

namespace engine {

struct PackedItem {
    std::string name, kind, text, type = {};
};

inline Bytes PackBundle(const std::string& bundle, const std::vector<PackedItem>& items) {
    ZipWriter zip;
    std::string index;
    for (const PackedItem& item : items) {
        std::string file = item.name + "." + item.kind;
        zip.Add(file, item.text);
        index += fmt::format(R"({}{{"name":"{}","kind":"{}","file":"{}","type":"{}"}})", index.empty() ? "" : ",",
                             item.name, item.kind, file, item.type);
    }
    zip.Add("index.json", fmt::format(R"({{"bundle":"{}","assets":[{}]}})", bundle, index));
    return zip.Finish();
}

// Builds a manifest of bundles and their dependencies, given as "a.ab":["b.ab"],"b.ab":[]
inline Bytes PackManifest(const std::string& bundles) {
    return PackBundle("manifest",
                      {{"AssetBundleManifest", "data",
                        fmt::format(R"({{"engine.Manifest":{{"bundles":{{{}}}}}}})", bundles), "engine.Manifest"}});
}

}  // namespace engine
