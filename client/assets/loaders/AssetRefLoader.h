// Loads one asset after another for an owner, and keeps the latest with its bundle.
//
//     AssetRefLoaderGeneric<Material> skin_;
//     skin_.LoadAsset("skins.ab", name, {this, &Actor::OnSkin});     // a slower answer to an older call is dropped
//
// It ends with its owner, and what is still on its way with it. AssetMultiRefHolder does the same for many slots.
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
    // None when the load failed; the bundle held before is let go all the same.
    using Callback = Delegate<void(T* asset)>;

    AssetRefLoaderGeneric() = default;
    AssetRefLoaderGeneric(const AssetRefLoaderGeneric&) = delete;

    void LoadAsset(const std::string& bundle, const std::string& asset, Callback callback,
                   AssetLoadOptions options = {}) {
        AssetLoader::LoadAsset<T>(bundle, asset, AcceptOnce(std::move(callback)), options);
    }
    // Within the frame's budget, for those who make copies.
    void LoadAssetAsGameObject(const std::string& bundle, const std::string& asset, Callback callback,
                               AssetLoadOptions options = {}) {
        AssetLoader::LoadAssetAsGameObject(bundle, asset, AcceptOnce(std::move(callback)), options);
    }
    // A picture by its name alone.
    void LoadIcon(const std::string& name, Callback callback, bool syncLoad = false) {
        AssetLoader::LoadAssetSpriteFromAtlas<T>(name, AcceptOnce(std::move(callback)), syncLoad);
    }

    // Ignores what is still on its way.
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
    std::shared_ptr<char> latest_;  // the pending load's; ends with the next one and with the loader
};
using AssetRefGameObjectLoader = AssetRefLoaderGeneric<Template>;
using AssetRefMaterialLoader = AssetRefLoaderGeneric<Material>;

// The same for numbered slots.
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
    bool native = false;  // the image takes the sprite's size
    bool pivot = false;   // and its pivot
    bool syncLoad = false;
    bool loadFinishActive = false;  // switches the image's object on
};

// Pictures for the images of a window.
class AssetMultiSpriteRefLoader {
public:
    bool restoreLocalScale = false;

    void LoadSpriteAsset(UIImage& image, const std::string& bundle, const std::string& asset,
                         SpriteLoadOptions options = {});
    void LoadIconAsset(UIImage& image, const std::string& iconName, SpriteLoadOptions options = {});
    void UnloadAssetRef(const UIImage& image);
    // The pending icon isn't shown.
    void TryStopLoadIcon(const SceneObject& childNode);
    void OnDespawn() { slots_.OnDespawn(); }

private:
    std::function<void(Sprite*)> Show(UIImage& image, SpriteLoadOptions options) const;
    AssetMultiRefHolder<Sprite> slots_;  // by the image, icons by its object
};

// ---- components that end their loads with their object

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

// Puts a copy of a template below itself.
class LoadGameObjectFromAssetBundle : public AssetRefGameObjectLoaderBrisk {
public:
    std::string assetBundleName, assetName;
    void Awake() override;
    BOOST_DESCRIBE_CLASS(LoadGameObjectFromAssetBundle, (AssetRefGameObjectLoaderBrisk), (assetBundleName, assetName),
                         (), ())
};

// Derived classes show the picture.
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
