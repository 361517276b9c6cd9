#include "client/assets/loaders/AssetRefLoader.h"

#include "client/assets/loaders/CloneUtility.h"
#include "engine/ui/UIImage.h"

namespace client {

void AssetMultiSpriteRefLoader::LoadSpriteAsset(UIImage& image, const std::string& bundle, const std::string& asset,
                                                SpriteLoadOptions options) {
    options.loadFinishActive = false;
    slots_.slot(image.instanceId())
        .LoadAsset(bundle, asset, Show(image, options), {eABLoadPriority::eBelowNormal, options.syncLoad});
}

void AssetMultiSpriteRefLoader::LoadIconAsset(UIImage& image, const std::string& iconName, SpriteLoadOptions options) {
    slots_.slot(image.sceneObject().instanceId()).LoadIcon(iconName, Show(image, options), options.syncLoad);
}

void AssetMultiSpriteRefLoader::UnloadAssetRef(const UIImage& image) {
    slots_.UnloadAssetRef(image.instanceId());
}

void AssetMultiSpriteRefLoader::TryStopLoadIcon(const SceneObject& childNode) {
    slots_.slot(childNode.instanceId()).Cancel();
}

std::function<void(Sprite*)> AssetMultiSpriteRefLoader::Show(UIImage& image, SpriteLoadOptions options) const {
    return [target = Ref(&image), wish = image.Wish(), options, restoreScale = restoreLocalScale](Sprite* sprite) {
        if (!target || target->wish() != wish) return;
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
