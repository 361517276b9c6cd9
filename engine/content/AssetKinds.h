// How the files of bundles become assets. Each module adds its own kinds:
//
//     AssetKinds::Add<Texture>("texture",
//         [](AssetFile& file) { return Texture::From(DecodeImage(file.bytes, file.name)); });
//
// Work that takes long and touches no engine object can run on a worker first, if the asset is loaded asynchronously:
//
//     AssetKinds::Add<Texture>("texture",
//         [](AssetFile& file) { file.prepared = DecodeImage(file.bytes, file.name); },
//         [](AssetFile& file) { return Texture::From(std::any_cast<Image&>(file.prepared)); });
//
// Errors are thrown; the bundle logs them with the asset's name, and returns null to its caller.
#pragma once

#include <any>

#include "engine/core/Asset.h"
#include "engine/files/Bytes.h"

namespace engine {

class Bundle;

// The file of an asset while it is being loaded.
struct AssetFile {
    std::string name, kind;
    Bytes bytes;
    std::any prepared;  // the decoded content: set by the kind's `prepare`, used by its `make`
    Ref<Bundle> bundle;
    // Reads `bytes` once more, on any thread, and also after the bundle was closed. Throws if the bundle's file is gone.
    std::function<Bytes()> readAgain;

    std::string_view text() const { return AsText(bytes); }
    // Finds another asset: "stone" in the same bundle, or "ui/common.ab:stone". Returns null and logs a warning if it
    // is missing.
    template <class T>
    T* Find(std::string_view reference) {
        return dynamic_cast<T*>(Find(reference, typeid(T)));
    }
    Asset* Find(std::string_view reference, const std::type_info& wanted);
    // Registers the asset with its bundle before it is complete, so that the assets it refers to can refer back to it.
    std::function<void(Strong<Asset>)> announce = [](Strong<Asset>) {};
};

struct AssetKind {
    std::string name;
    const std::type_info* type;
    std::function<void(AssetFile&)> prepare;        // decodes the file, on any thread; may be empty
    std::function<Strong<Asset>(AssetFile&)> make;  // creates the asset, on the main thread
    // Returns whether `wanted` is the class of these assets or one of its base classes.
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
    static void Add(AssetKind kind);  // replaces a kind of the same name
    static const AssetKind* Find(std::string_view name);
};

// Adds the kinds "text", "template" and "data", and lets scenes be loaded from bundles.
void AddContentKinds();

}  // namespace engine
