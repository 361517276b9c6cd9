// Turns names into assets, with the bundle that they live in:
//
//     AssetLoader::LoadAsset<Texture>("ui/icons.ab", "star", {this, &Badge::OnIcon});
//     void Badge::OnIcon(Texture* star, const AssetRefPtr& bundle) { holder_.SetAssetRef(bundle); ... }
//
//     AssetLoader::LoadAssetAsGameObject("props.ab", "Lamp", [](Template* lamp, const AssetRefPtr& bundle) {...});
//
// Every load ends in exactly one call, perhaps inside the load's own; without an asset and a bundle when it failed. An
// owner that has died meanwhile isn't called. Who doesn't hold the bundle loses it and its assets a moment later. An
// empty bundle name asks for nothing. An empty asset name means the bundle's main asset.
#pragma once

#include "client/assets/bundles/AssetBundleRef.h"
#include "client/assets/loaders/BudgetQueue.h"
#include "client/assets/patch/PriorityData.h"
#include "engine/content/Bundle.h"
#include "engine/content/Template.h"
#include "engine/core/Delegate.h"

namespace client {

struct AssetLoadOptions {
    eABLoadPriority priority = eABLoadPriority::eNormal;
    bool syncLoad = false;  // make the asset within the frame in which its bundle is there
};

// A bundle from which objects are copied, as content refers to it.
class AddressableAssetBundlePackage : public Asset {
public:
    std::string assetbundleName;
    std::vector<std::string> packageContent;
    BOOST_DESCRIBE_CLASS(AddressableAssetBundlePackage, (Asset), (assetbundleName, packageContent), (), ())
};

// Assets that content wants together, whatever else refers to them.
class AssetBundleReferencePackage : public Asset {
public:
    std::vector<Strong<Asset>> assetArray;
    BOOST_DESCRIBE_CLASS(AssetBundleReferencePackage, (Asset), (assetArray), (), ())
};

class AssetLoader : public Component {
public:
    template <class T>
    using Callback = Delegate<void(T* asset, const AssetRefPtr& bundle)>;
    template <class T>
    using ListCallback = Delegate<void(const std::vector<T*>& assets, const AssetRefPtr& bundle)>;

    template <class T>
    static void LoadAsset(const std::string& bundle, const std::string& asset, Callback<T> callback,
                          AssetLoadOptions options = {}) {
        Load(bundle, asset, typeid(T), options,
             [callback = std::move(callback)](Asset* loaded, const AssetRefPtr& ref) {
                 callback(dynamic_cast<T*>(loaded), ref);
             });
    }
    // The calls are spread over frames, since most of them make copies.
    static void LoadAssetAsGameObject(const std::string& bundle, const std::string& asset, Callback<Template> callback,
                                      AssetLoadOptions options = {});
    // All assets of one kind.
    template <class T>
    static void LoadAssetList(const std::string& bundle, ListCallback<T> callback) {
        LoadAll(bundle, typeid(T),
                [callback = std::move(callback)](const std::vector<Strong<Asset>>& loaded, const AssetRefPtr& ref) {
                    std::vector<T*> assets;
                    for (const Strong<Asset>& each : loaded)
                        if (T* asset = dynamic_cast<T*>(each.get())) assets.push_back(asset);
                    callback(assets, ref);
                });
    }
    // A picture by its own name alone; the sprite table knows its bundle.
    template <class T>
    static void LoadAssetSpriteFromAtlas(const std::string& sprite, Callback<T> callback, bool syncLoad = false) {
        if (sprite.empty()) return;
        std::string bundle = FindSpriteBundle(sprite);
        if (bundle.empty()) return callback(nullptr, nullptr);
        LoadAsset<T>(bundle, sprite, std::move(callback), {eABLoadPriority::eBelowNormal, syncLoad});
    }
    static inline std::function<std::string(const std::string& sprite)> lookupSprite;  // empty for an unknown one

    // A copy at once, from a bundle that is loaded already. Throws FileNotFound.
    static SceneObject& CloneGameObjectFromAssetbundle(const AddressableAssetBundlePackage& package,
                                                       const std::string& asset);

    // Made on first use, with the two queues beside it.
    static AssetLoader& GetInstance();
    static AssetPoolLoadRequestProcessor& assetPoolLoadRequestProcessor() { return *GetInstance().poolRequests_; }

    BOOST_DESCRIBE_CLASS(AssetLoader, (Component), (), (), ())

private:
    using AnyCallback = std::function<void(Asset* asset, const AssetRefPtr& bundle)>;
    using AnyListCallback = std::function<void(const std::vector<Strong<Asset>>& assets, const AssetRefPtr& bundle)>;

    static void Load(const std::string& bundle, const std::string& asset, const std::type_info& type,
                     AssetLoadOptions options, AnyCallback callback);
    static void LoadAll(const std::string& bundle, const std::type_info& type, AnyListCallback callback);
    static std::string FindSpriteBundle(const std::string& sprite);
    Sequence LoadAsset_Impl(std::string bundle, std::string asset, const std::type_info* type, AssetLoadOptions options,
                            AnyCallback callback);
    Sequence LoadAssetList_Impl(std::string bundle, const std::type_info* type, AnyListCallback callback);
    Ref<AssetGameObjectInstantiateProcessor> instantiations_;
    Ref<AssetPoolLoadRequestProcessor> poolRequests_;
    static inline Ref<AssetLoader> m_Instance;
};

}  // namespace client
