#include "client/assets/loaders/AssetRefLoader.h"

#include "client/assets/loaders/CloneUtility.h"
#include "engine/ui/UIImage.h"

namespace client {

void AssetMultiSpriteRefLoader::LoadSpriteAsset(UIImage& image, const std::string& bundle, const std::string& asset,
                                                SpriteLoadOptions options) {
    options.loadFinishActive = false;
    const int id = image.instanceId();
    slots_.slot(id).LoadAsset(bundle, asset, Show(image, id, options),
                              {eABLoadPriority::eBelowNormal, options.syncLoad});
}

void AssetMultiSpriteRefLoader::LoadIconAsset(UIImage& image, const std::string& iconName, SpriteLoadOptions options) {
    const int id = image.sceneObject().instanceId();
    slots_.slot(id).LoadIcon(iconName, Show(image, id, options), options.syncLoad);
}

void AssetMultiSpriteRefLoader::UnloadAssetRef(const UIImage& image) {
    slots_.UnloadAssetRef(image.instanceId());
}

void AssetMultiSpriteRefLoader::TryStopLoadIcon(const SceneObject& childNode) {
    slots_.slot(childNode.instanceId()).Cancel();
}

std::function<void(Sprite*)> AssetMultiSpriteRefLoader::Show(UIImage& image, int id, SpriteLoadOptions options) {
    return [this, id, target = Ref(&image), wish = image.Wish(), options,
            restoreScale = restoreLocalScale](Sprite* sprite) {
        if (!target || target->wish() != wish) return slots_.UnloadAssetRef(id);  // nobody shows the sprite
        if (restoreScale) target->transform().SetLocalScale(Vec3::one);
        target->SetOverrideSprite(sprite);
        target->HideIfPlain();  // It isn't disabled, because it may have to take taps.
        if (options.loadFinishActive) target->sceneObject().SetActive(true);
        if (target->activeSprite()) target->SetEnabled(true);
        if (options.native) target->SetNativeSize();
        if (options.pivot && sprite) target->rectTransform().SetPivot(sprite->pivot() / sprite->rect().size());
    };
}

void LoadGameObjectFromAssetBundle::Awake() {
    loader.LoadAsset(assetBundleName, assetName, {[this](Template* loaded) {
                         if (loaded) CloneUtility::CloneGameObject(loaded->root(), nullptr, {.parent = &transform()});
                     }},
                     {eABLoadPriority::eBelowNormal, true});
}

void AssetRefSpriteLoaderBrisk::LoadSpriteAsset(const std::string& bundle, const std::string& asset, bool syncLoad) {
    loader.LoadAsset(bundle, asset, {this, &AssetRefSpriteLoaderBrisk::OnSpriteLoaded},
                     {eABLoadPriority::eBelowNormal, syncLoad});
}

void AssetRefSpriteLoaderBrisk::LoadIconAsset(const std::string& name, bool syncLoad) {
    loader.LoadIcon(name, {this, &AssetRefSpriteLoaderBrisk::OnSpriteLoaded}, syncLoad);
}

}  // namespace client
