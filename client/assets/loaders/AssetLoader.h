// Loads assets by name, together with the bundle that contains them:
//
//     AssetLoader::LoadAsset<Texture>("ui/icons.ab", "star", {this, &Badge::OnIcon});
//     void Badge::OnIcon(Texture* star, const AssetRefPtr& bundle) { holder_.SetAssetRef(bundle); ... }
//
//     AssetLoader::LoadAssetAsGameObject("props.ab", "Lamp", [](Template* lamp, const AssetRefPtr& bundle) {...});
//
// Each load leads to exactly one callback, possibly before the Load function returns. Asset and bundle are null if it
// failed. A callback whose object was destroyed isn't called. To keep the asset, the callback must hold the bundle;
// otherwise both are unloaded a moment later. An empty bundle name does nothing. An empty asset name means the bundle's
// main asset.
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
    bool syncLoad = false;  // load the asset in the same frame in which its bundle becomes available
};

// A data asset that names the bundle from which CloneGameObjectFromAssetbundle copies templates.
class AddressableAssetBundlePackage : public Asset {
public:
    std::string assetbundleName;
    std::vector<std::string> packageContent;
    BOOST_DESCRIBE_CLASS(AddressableAssetBundlePackage, (Asset), (assetbundleName, packageContent), (), ())
};

// A data asset that lists assets to be loaded together.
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
    // Loads a template. The callbacks are spread over several frames, since most of them copy the template.
    static void LoadAssetAsGameObject(const std::string& bundle, const std::string& asset, Callback<Template> callback,
                                      AssetLoadOptions options = {});
    // Loads all assets of one class from a bundle.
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
    // Loads a sprite by its own name alone; the sprite table provides its bundle.
    template <class T>
    static void LoadAssetSpriteFromAtlas(const std::string& sprite, Callback<T> callback, bool syncLoad = false) {
        if (sprite.empty()) return;
        std::string bundle = FindSpriteBundle(sprite);
        if (bundle.empty()) return callback(nullptr, nullptr);
        LoadAsset<T>(bundle, sprite, std::move(callback), {eABLoadPriority::eBelowNormal, syncLoad});
    }
    // Returns the name of the bundle that contains a sprite, or an empty name if the sprite is unknown.
    static inline std::function<std::string(const std::string& sprite)> lookupSprite;

    // Copies a template immediately. Throws FileNotFound if its bundle isn't loaded yet.
    static SceneObject& CloneGameObjectFromAssetbundle(const AddressableAssetBundlePackage& package,
                                                       const std::string& asset);

    // Returns the only loader, which is created on first use.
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
