#include "client/gui/display/CSGUIImage.h"

#include "client/assets/loaders/AssetLoader.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/assets/patch/WWWLoader.h"
#include "engine/ui/InterfaceTweens.h"

namespace client {

// ---- RuntimeImageLoader

RuntimeImageLoader::RuntimeImageLoader(std::function<void(Sprite* sprite)> onLoaded)
    : state_(std::make_shared<State>()) {
    state_->m_OnSpriteLoadedCallback = std::move(onLoaded);
}

std::function<void(Sprite*, const AssetRefPtr&)> RuntimeImageLoader::NextAnswer() {
    return [state = std::weak_ptr(state_), session = ++state_->m_LoadSessionID](Sprite* sprite,
                                                                                const AssetRefPtr& bundle) {
        const std::shared_ptr<State> mine = state.lock();
        if (!mine || mine->m_LoadSessionID != session) return;
        if (sprite) mine->m_assetRefHolder.SetAssetRef(bundle);  // if loading has failed, the old bundle stays loaded
        mine->m_OnSpriteLoadedCallback(sprite);
    };
}

void RuntimeImageLoader::LoadSpriteAsset(const std::string& assetbundleName, const std::string& assetName,
                                         bool syncLoad) {
    AssetLoader::LoadAsset<Sprite>(assetbundleName, assetName, NextAnswer(), {eABLoadPriority::eBelowNormal, syncLoad});
}
void RuntimeImageLoader::LoadIconAsset(const std::string& assetName, bool syncLoad) {
    AssetLoader::LoadAssetSpriteFromAtlas<Sprite>(assetName, NextAnswer(), syncLoad);
}
void RuntimeImageLoader::CancelLoaded() {
    ++state_->m_LoadSessionID;
    state_->m_assetRefHolder.Unload();
}

// ---- CSGUIImage

// Called before each use of the image, since the first use may come before Awake.
void CSGUIImage::FindImage() {
    if (!IconImage) IconImage = GetComponent<UIImage>();
}

void CSGUIImage::Awake() {
    FindImage();
    if (m_DisableImageOnAwake && !m_WasLoaded && IconImage) IconImage->SetEnabled(false);
}

RuntimeImageLoader& CSGUIImage::runtimeImageLoader() {
    FindImage();
    if (IconImage) wish_ = IconImage->Wish();
    if (!m_RuntimeImageLoader)
        m_RuntimeImageLoader = std::make_unique<RuntimeImageLoader>([this](Sprite* sprite) { OnSpriteLoaded(sprite); });
    return *m_RuntimeImageLoader;
}

void CSGUIImage::ClearSprite() {
    m_IconName.clear();
    CancelLoaded();
    if (!IconImage) return;
    IconImage->SetOverrideSprite(nullptr);
    wish_ = IconImage->wish();
}
void CSGUIImage::CancelLoaded() {
    if (m_RuntimeImageLoader) m_RuntimeImageLoader->CancelLoaded();
}
void CSGUIImage::SetColor(const Color& color) {
    FindImage();
    if (IconImage) IconImage->SetColor(color);
}

// ---- requests

void CSGUIImage::SetIcon(const std::string& icon) {
    FindImage();
    if (icon == m_IconName && (!IconImage || isWanted())) return;
    DisableShaderEffect();
    if (IconImage) IconImage->SetEnabled(waitForDownload);
    if (icon.empty()) return ClearSprite();
    if (IconImage && waitForDownload) IconImage->SetOverrideSprite(nullptr);
    LoadIconAsset(icon);
}

void CSGUIImage::LoadIconAsset(const std::string& name) {
    m_IconName = name;
    runtimeImageLoader().LoadIconAsset(name, true);
}
void CSGUIImage::LoadSpriteAsset(const std::string& assetBundleName, const std::string& assetName) {
    // Unlike any icon's name, this contains a '/', so that SetIcon always loads.
    m_IconName = assetBundleName + '/' + assetName;
    runtimeImageLoader().LoadSpriteAsset(assetBundleName, assetName, true);
}

void CSGUIImage::SetSprite(const std::string& ab, const std::string& asset) {
    if (ab.empty()) return ClearSprite();
    const bool fades = IconImage && IconImage->enabled() && fadeTime > 0;
    if (!waitForDownload) {
        if (fades) FadeFrom(Color::black);  // the old sprite appears again if there is no new one
        UpdateManager* updates = UpdateManager::Instance();
        WWWLoader* loader = WWWLoader::Instance();
        if (updates && loader && loader->TryStartDownload(ab)) return;
    }
    LoadSpriteAsset(ab, asset);
}

void CSGUIImage::SetTexture(const std::string& ab, const std::string& asset) {
    if (ab.empty()) return ClearSprite();
    LoadSpriteAsset(ab, asset);
}

// ---- results

// `sprite` is null if loading has failed. The image then keeps its old sprite, and the same icon can be requested
// again.
void CSGUIImage::OnSpriteLoaded(Sprite* sprite) {
    if (!isWanted() || !sprite) {
        if (isWanted() && !IconImage->activeSprite()) {
            IconImage->HideIfPlain();
            wish_ = 0;  // SetIcon("") must still bring back the image's own look
        }
        const Sprite* shown = IconImage && IconImage->enabled() ? IconImage->overrideSprite() : nullptr;
        m_IconName = shown ? shown->name() : "";
        return;
    }
    m_IconName = sprite->name();
    m_WasLoaded = true;
    IconImage->SetOverrideSprite(sprite);
    wish_ = IconImage->wish();
    IconImage->SetEnabled(true);
    ApplySpriteMaterialConfig(m_IconName);
    if (fadeTime > 0) FadeFrom(fadeAlpha ? Color{1, 1, 1, 0} : Color::black);
    if (IsSetNativeSize) IconImage->SetNativeSize();
    if (IsOverridePivot) IconImage->rectTransform().SetPivot(sprite->pivot() / sprite->rect().size());
    EnableShaderEffect();
}

void CSGUIImage::ApplySpriteMaterialConfig(const std::string& spriteName) {
    if (!m_SpriteMaterialConfig || spriteName.empty() || !IconImage) return;
    const CSGUIIconMaterial& look = m_SpriteMaterialConfig->GetMaterial(spriteName);
    IconImage->SetMaterial(look.material.get());
    if (!look.isOverrideColor) return;
    fadeColor = look.color;
    IconImage->SetColor(look.color);
}

void CSGUIImage::FadeFrom(const Color& color) {
    IconImage->SetColor(color);
    m_ColorTween.Kill();
    m_ColorTween = InterfaceTweens::Colorize(*IconImage, fadeColor, fadeTime);
}

// ---- shader effect

void CSGUIImage::EnableShaderEffect() {
    if (m_UIEffectBase && m_UIEffectBaseRuntimeEnabled) m_UIEffectBase->SetEnabled(*m_UIEffectBaseRuntimeEnabled);
}
void CSGUIImage::EnableShaderEffect(bool flag) {
    if (m_UIEffectBase) m_UIEffectBaseRuntimeEnabled = flag;
}
void CSGUIImage::DisableShaderEffect() {
    if (m_UIEffectBase) m_UIEffectBase->SetEnabled(false);
}

// ---- CSGUIImageLoader

void CSGUIImageLoader::SetTexture(const std::string& ab, const std::string& asset) {
    if (ab.empty()) return ClearSprite();
    if (_hasStarted) return LoadSpriteAsset(ab, asset);
    ClearSprite();  // drops an earlier request
    assetBundleNameToLoad = ab;
    assetNameToLoad = asset;
}

void CSGUIImageLoader::Start() {
    _hasStarted = true;
    if (isAskedFor()) return;
    if (!assetBundleNameToLoad.empty())
        SetSprite(assetBundleNameToLoad, assetNameToLoad);
    else if (!assetNameToLoad.empty())
        SetIcon(assetNameToLoad);
}

}  // namespace client
