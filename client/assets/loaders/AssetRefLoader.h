// Loads one asset after another for an owner, and holds the latest one with its bundle.
//
//     AssetRefLoaderGeneric<Material> skin_;
//     skin_.LoadAsset("skins.ab", name, {this, &Actor::OnSkin});     // ignores results of earlier calls from now on
//
// Destroying the loader releases the asset and ignores pending loads. AssetMultiRefHolder does the same for several
// assets.
#pragma once

#include "client/assets/loaders/AssetLoader.h"

namespace engine {
class Material;
class Sprite;
class UIImage;
}  // namespace engine

namespace client {

template <class T>
class AssetRefLoaderGeneric {
public:
    // Receives the loaded asset, or null if the load failed. In both cases, the loader has released its previous asset.
    using Callback = Delegate<void(T* asset)>;

    AssetRefLoaderGeneric() = default;
    AssetRefLoaderGeneric(const AssetRefLoaderGeneric&) = delete;

    void LoadAsset(const std::string& bundle, const std::string& asset, Callback callback,
                   AssetLoadOptions options = {}) {
        AssetLoader::LoadAsset<T>(bundle, asset, AcceptOnce(std::move(callback)), options);
    }
    // Loads a template for a callback that copies it. The number of such callbacks per frame is limited.
    void LoadAssetAsGameObject(const std::string& bundle, const std::string& asset, Callback callback,
                               AssetLoadOptions options = {}) {
        AssetLoader::LoadAssetAsGameObject(bundle, asset, AcceptOnce(std::move(callback)), options);
    }
    // Loads a sprite by its name alone.
    void LoadIcon(const std::string& name, Callback callback, bool syncLoad = false) {
        AssetLoader::LoadAssetSpriteFromAtlas<T>(name, AcceptOnce(std::move(callback)), syncLoad);
    }

    // Gives up the pending load: its callback isn't called.
    void Cancel() { latest_.reset(); }
    void Clear() {
        Cancel();
        asset_ = nullptr;
        holder_.Unload();
    }
    const AssetRefPtr& assetRef() const { return holder_.assetRef(); }

private:
    AssetLoader::Callback<T> AcceptOnce(Callback callback) {
        latest_ = std::make_shared<char>();
        return [this, latest = std::weak_ptr(latest_), callback = std::move(callback)](T* asset,
                                                                                       const AssetRefPtr& bundle) {
            if (latest.expired()) return;
            latest_.reset();
            asset_ = asset;
            holder_.SetAssetRef(bundle);
            callback(asset);
        };
    }

    AssetRefHolder holder_;
    Strong<Asset> asset_;
    // Identifies the latest load. When it is replaced or destroyed, the results of earlier loads are ignored.
    std::shared_ptr<char> latest_;
};
using AssetRefGameObjectLoader = AssetRefLoaderGeneric<Template>;
using AssetRefMaterialLoader = AssetRefLoaderGeneric<Material>;

// Loads and holds several assets, each under an id that the owner chooses.
template <class T>
class AssetMultiRefHolder {
public:
    AssetRefLoaderGeneric<T>& slot(int id) { return m_AssetRefHolderLookup[id]; }
    void UnloadAssetRef(int id) { m_AssetRefHolderLookup.erase(id); }
    void OnDespawn() { m_AssetRefHolderLookup.clear(); }
    const AssetRefPtr& assetRef(int id) const {
        static const AssetRefPtr none;
        auto found = m_AssetRefHolderLookup.find(id);
        return found == m_AssetRefHolderLookup.end() ? none : found->second.assetRef();
    }

private:
    std::map<int, AssetRefLoaderGeneric<T>> m_AssetRefHolderLookup;
};

class AssetMultiGameObjectRefLoader : public AssetMultiRefHolder<Template> {
public:
    void LoadGameObject(const std::string& bundle, const std::string& asset, int id,
                        std::function<void(int id, Template* loaded)> callback, AssetLoadOptions options = {}) {
        slot(id).LoadAssetAsGameObject(
            bundle, asset, [id, callback = std::move(callback)](Template* loaded) { callback(id, loaded); }, options);
    }
};

struct SpriteLoadOptions {
    bool native = false;  // sets the image to the size of the sprite
    bool pivot = false;   // sets the image's pivot to that of the sprite
    bool syncLoad = false;
    bool loadFinishActive = false;  // activates the image's object when the sprite has loaded
};

// Loads the sprites for the images of a window.
class AssetMultiSpriteRefLoader {
public:
    bool restoreLocalScale = false;

    void LoadSpriteAsset(UIImage& image, const std::string& bundle, const std::string& asset,
                         SpriteLoadOptions options = {});
    void LoadIconAsset(UIImage& image, const std::string& iconName, SpriteLoadOptions options = {});
    void UnloadAssetRef(const UIImage& image);
    // Cancels loading the icon for the image of this object.
    void TryStopLoadIcon(const SceneObject& childNode);
    void OnDespawn() { slots_.OnDespawn(); }

private:
    std::function<void(Sprite*)> Show(UIImage& image, int id, SpriteLoadOptions options);
    // The images' sprites. The key is the instance id of the image or, for an icon, of the image's scene object.
    AssetMultiRefHolder<Sprite> slots_;
};

// ---- components that stop loading when they are destroyed

template <class T>
class AssetRefLoaderGenericBrisk : public Component {
public:
    AssetRefLoaderGeneric<T> loader;
    void OnDestroy() override { loader.Clear(); }
};

class AssetRefGameObjectLoaderBrisk : public AssetRefLoaderGenericBrisk<Template> {
public:
    BOOST_DESCRIBE_CLASS(AssetRefGameObjectLoaderBrisk, (Component), (), (), ())
};
class AssetRefMaterialLoaderBrisk : public AssetRefLoaderGenericBrisk<Material> {
public:
    BOOST_DESCRIBE_CLASS(AssetRefMaterialLoaderBrisk, (Component), (), (), ())
};
class AssetMultiGameObjectRefLoaderBrisk : public Component {
public:
    AssetMultiGameObjectRefLoader loader;
    void OnDestroy() override { loader.OnDespawn(); }
    BOOST_DESCRIBE_CLASS(AssetMultiGameObjectRefLoaderBrisk, (Component), (), (), ())
};

// Loads a template and adds a copy of it below this object.
class LoadGameObjectFromAssetBundle : public AssetRefGameObjectLoaderBrisk {
public:
    std::string assetBundleName, assetName;
    void Awake() override;
    BOOST_DESCRIBE_CLASS(LoadGameObjectFromAssetBundle, (AssetRefGameObjectLoaderBrisk), (assetBundleName, assetName),
                         (), ())
};

// Loads a sprite, which derived classes display.
class AssetRefSpriteLoaderBrisk : public AssetRefLoaderGenericBrisk<Sprite> {
public:
    void LoadSpriteAsset(const std::string& bundle, const std::string& asset, bool syncLoad);
    void LoadIconAsset(const std::string& name, bool syncLoad);
    void CancelLoaded() { loader.Clear(); }
    BOOST_DESCRIBE_CLASS(AssetRefSpriteLoaderBrisk, (Component), (), (), ())

protected:
    virtual void OnSpriteLoaded(Sprite* sprite) = 0;
};

}  // namespace client
