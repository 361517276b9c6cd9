// An archive of assets: a zip file that contains ordinary files and "index.json", which lists them in order. The first
// one is the main asset.
//
//     Bundle* bundle = Bundle::Open(folder / "ui/common.ab");      // null, with an error in the log, if it fails
//     Strong<Texture> icon = bundle->Load<Texture>("star");
//     bundle->Unload(UnloadAssets::Yes);
//
//     auto request = Bundle::OpenAsync(path);                      // doesn't block the frame
//     co_await request;
//     if (Bundle* bundle = request->bundle()) ...
//
// The engine owns open bundles, and a bundle owns the assets loaded from it: loading a name again returns the same
// asset. Keep a Ref to the bundle, and a Strong to assets. Names ignore case; an empty one means the main asset. Main
// thread only.
#pragma once

#include "engine/content/AssetKinds.h"
#include "engine/jobs/ThreadPool.h"

namespace engine {

// Yes: the assets are destroyed with the bundle, even if they are in use. No: they are kept until nothing refers to
// them.
enum class UnloadAssets { No, Yes };

class BundleRequest;
class AssetRequest;

class Bundle : public Object {
public:
    struct Entry {
        std::string name, kind, file;
        std::string type;  // the class of a data asset
        BOOST_DESCRIBE_CLASS(Entry, (), (name, kind, file, type), (), ())
    };

    // Opens a bundle, which begins at `offset` in the file and goes to the file's end.
    static Bundle* Open(const std::filesystem::path& path, uint64_t offset = 0);
    static Bundle* Open(Bytes content, const std::string& name);
    static std::shared_ptr<BundleRequest> OpenAsync(std::filesystem::path path, uint64_t offset = 0);
    // Returns an open bundle by the name that the packer gave it, such as "ui/common.ab", or null.
    static Bundle* Find(std::string_view name);
    static std::vector<Bundle*> All();

    const std::vector<Entry>& entries() const { return entries_; }

    // Returns the asset. If there is none of that name and class, or it can't be read, logs the reason and returns
    // null.
    template <class T>
    T* Load(std::string_view name = {}) {
        return dynamic_cast<T*>(Load(name, typeid(T)));
    }
    Asset* Load(std::string_view name, const std::type_info& wanted);
    // Requests with lower numbers in `priority` are served first. An asset that is requested again while it is being loaded
    // takes over the lower number.
    std::shared_ptr<AssetRequest> LoadAsync(std::string name, const std::type_info& wanted, int priority = 0);
    std::vector<std::shared_ptr<AssetRequest>> LoadAllAsync(const std::type_info& wanted, int priority = 0);
    template <class T>
    std::vector<T*> LoadAll() {
        std::vector<T*> all;
        for (size_t i = 0; i < entries_.size(); ++i)
            if (Serves(i, typeid(T)))
                if (T* asset = dynamic_cast<T*>(LoadEntry(i))) all.push_back(asset);
        return all;
    }
    // Returns the file of an asset as it is in the bundle. Throws KeyNotFound if there is no such asset.
    Bytes ReadFile(std::string_view name, std::string_view kind);
    // Lets another thread read the assets that this text refers to. As long as the returned job is held, loading them
    // takes only a moment. Returns null for small bundles, which are read quickly anyway.
    JobHandle ReadAhead(std::string text);

    void Unload(UnloadAssets assets);
    // Destroys one asset, even if it is in use. The next load creates it anew.
    void Unload(Asset& asset);

private:
    friend class BundleRequest;
    friend class AssetRequest;
    friend class Assets;
    struct Archive;
    Bundle(std::string name, std::shared_ptr<Archive> archive);
    static Bundle* Keep(std::shared_ptr<Archive> archive);

    bool Serves(size_t entry, const std::type_info& wanted) const;
    // returns the asset's index, or -1 if there is none
    int FindEntry(std::string_view name, const std::type_info& wanted) const;
    Asset* LoadEntry(size_t entry);
    std::shared_ptr<AssetRequest> LoadEntryAsync(size_t entry, int priority);
    Asset* Make(size_t entry, AssetFile& file);
    AssetFile FileOf(size_t entry);

    std::shared_ptr<Archive> archive_;
    std::vector<Entry>& entries_;
    std::unordered_multimap<std::string, size_t> byName_;  // by lower-case name
    std::vector<Strong<Asset>> loaded_;                    // for each entry of the index; null until it is loaded
    std::set<size_t> loading_;
};

// The asynchronous functions of Bundle return a BundleRequest or an AssetRequest, which Sequences can wait for. If
// loading fails, the request is done, but its result is null.
class BundleRequest {
public:
    bool isDone() const { return done_; }
    Bundle* bundle() const { return bundle_.get(); }

private:
    friend class Bundle;
    bool done_ = false;
    Ref<Bundle> bundle_;
};

class AssetRequest {
public:
    bool isDone() const { return done_; }
    Asset* asset() const { return asset_.get(); }

private:
    friend class Bundle;
    bool done_ = false;
    Strong<Asset> asset_;
    Priority priority_;
};

}  // namespace engine
