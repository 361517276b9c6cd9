// How a bundle's files become assets. Each room adds its own kinds:
//
//     AssetKinds::Add<Texture>("texture",
//         [](AssetFile& file) { return Texture::From(DecodeImage(file.bytes, file.name)); });
//
// What takes long and touches no engine object can go ahead on a worker when the asset is loaded asynchronously:
//
//     AssetKinds::Add<Texture>("texture",
//         [](AssetFile& file) { file.prepared = DecodeImage(file.bytes, file.name); },
//         [](AssetFile& file) { return Texture::From(std::any_cast<Image&>(file.prepared)); });
//
// Errors are thrown; the bundle logs them with the asset's name, and its caller gets none.
#pragma once

#include <any>

#include "engine/core/Asset.h"
#include "engine/files/Bytes.h"

namespace engine {

class Bundle;

// One asset's file on its way, in the bundle's name and with its surroundings.
struct AssetFile {
    std::string name, kind;
    Bytes bytes;
    std::any prepared;  // by the kind's first step
    Ref<Bundle> bundle;

    std::string_view text() const { return AsText(bytes); }
    // Another asset: "stone" of the same bundle or "ui/common.ab:stone". None, with a line in the log, when it is
    // missing.
    template <class T>
    T* Find(std::string_view reference) {
        return dynamic_cast<T*>(Find(reference, typeid(T)));
    }
    Asset* Find(std::string_view reference, const std::type_info& wanted);
    // Makes the asset known before it is complete, so that those it refers to can refer back.
    std::function<void(Strong<Asset>)> announce = [](Strong<Asset>) {};
};

struct AssetKind {
    std::string name;
    const std::type_info* type;
    std::function<void(AssetFile&)> prepare;        // any thread; may be empty
    std::function<Strong<Asset>(AssetFile&)> make;  // main thread, after `prepare`
    // Assets of this kind serve who asks for `wanted`: a class or a base of it.
    bool Serves(const std::type_info& wanted) const;
};

class AssetKinds {
public:
    template <class T>
    static void Add(std::string name, std::function<Strong<T>(AssetFile&)> make) {
        Add<T>(std::move(name), nullptr, std::move(make));
    }
    template <class T>
    static void Add(std::string name, std::function<void(AssetFile&)> prepare,
                    std::function<Strong<T>(AssetFile&)> make) {
        Add({std::move(name), &typeid(T), std::move(prepare), std::move(make)});
    }
    static void Add(AssetKind kind);  // of two with the same name the last counts
    static const AssetKind* Find(std::string_view name);
};

// text, template, scene, data, manifest.
void AddContentKinds();

}  // namespace engine
