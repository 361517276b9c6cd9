// An archive of assets: a zip with everyday files and "index.json", which names them in order. The first is the main
// one.
//
//     Bundle* bundle = Bundle::Open(folder / "ui/common.ab");      // none, with a line in the log, when it can't be
//     Strong<Texture> icon = bundle->Load<Texture>("star");
//     bundle->Unload(UnloadAssets::Yes);
//
//     auto request = Bundle::OpenAsync(path);                      // or without stopping the frame
//     co_await request;
//     if (Bundle* bundle = request->bundle()) ...
//
// The engine owns open bundles, and a bundle the assets taken from it: the same name gives the same asset. Keep a Ref
// to the bundle, a Strong to assets. Names ignore case; an empty one means the main asset. Main thread only.
#pragma once

#include "engine/content/AssetKinds.h"
#include "engine/jobs/ThreadPool.h"

namespace engine {

// Yes: the assets die with the bundle, whoever holds them. No: they live on until nobody refers to them.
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

    // The archive begins at `offset` and goes to the file's end.
    static Bundle* Open(const std::filesystem::path& path, uint64_t offset = 0);
    static Bundle* Open(Bytes content, const std::string& name);
    static std::shared_ptr<BundleRequest> OpenAsync(std::filesystem::path path, uint64_t offset = 0);
    // By the name that the packer gave it, "ui/common.ab". None when it isn't open.
    static Bundle* Find(std::string_view name);
    static std::vector<Bundle*> All();

    const std::vector<Entry>& entries() const { return entries_; }

    // None when there is no such asset or it can't be read; the log tells which.
    template <class T>
    T* Load(std::string_view name = {}) {
        return dynamic_cast<T*>(Load(name, typeid(T)));
    }
    Asset* Load(std::string_view name, const std::type_info& wanted);
    std::shared_ptr<AssetRequest> LoadAsync(std::string name, const std::type_info& wanted);
    std::vector<std::shared_ptr<AssetRequest>> LoadAllAsync(const std::type_info& wanted);
    template <class T>
    std::vector<T*> LoadAll() {
        std::vector<T*> all;
        for (size_t i = 0; i < entries_.size(); ++i)
            if (Serves(i, typeid(T)))
                if (T* asset = dynamic_cast<T*>(LoadEntry(i))) all.push_back(asset);
        return all;
    }
    // An asset's file as it lies in the bundle. Throws KeyNotFound.
    Bytes ReadFile(std::string_view name, std::string_view kind);
    // Another thread reads what this text refers to; while the answer is kept, loading that takes only a moment. None
    // for small bundles, which aren't worth the wait.
    JobHandle ReadAhead(std::string text);

    void Unload(UnloadAssets assets);
    // One asset dies, whoever holds it. The next load makes it anew.
    void Unload(Asset& asset);

private:
    friend class BundleRequest;
    friend class AssetRequest;
    friend class Assets;
    struct Archive;
    Bundle(std::string name, std::shared_ptr<Archive> archive);
    static Bundle* Keep(std::shared_ptr<Archive> archive);

    bool Serves(size_t entry, const std::type_info& wanted) const;
    int FindEntry(std::string_view name, const std::type_info& wanted) const;  // -1 when there is none
    Asset* LoadEntry(size_t entry);
    std::shared_ptr<AssetRequest> LoadEntryAsync(size_t entry);
    Asset* Make(size_t entry, AssetFile& file);
    AssetFile FileOf(size_t entry);

    std::shared_ptr<Archive> archive_;
    std::vector<Entry>& entries_;
    std::unordered_multimap<std::string, size_t> byName_;  // in lower case
    std::vector<Strong<Asset>> loaded_;                    // by entry
    std::set<size_t> loading_;
};

// Under way, then done, with or without a result. Waitable.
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
};

}  // namespace engine
