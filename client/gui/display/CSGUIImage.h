// Shows sprites from bundles on an image:
//
//     image.SetIcon("icon_sword");                       // the atlas index knows its bundle
//     image.SetSprite("ui/portraits.ab", "elder");       // from a given bundle, which is downloaded if necessary
//
// Only the last request counts, in whatever order the sprites arrive.
#pragma once

#include "client/assets/bundles/AssetRef.h"
#include "client/gui/display/SpriteMaterials.h"
#include "engine/tween/Tween.h"
#include "engine/ui/UIImage.h"

namespace client {

// Loads one sprite at a time and keeps its bundle loaded. Drops a result that arrives after a newer request or after
// this object's destruction.
class RuntimeImageLoader {
public:
    explicit RuntimeImageLoader(std::function<void(Sprite* sprite)> onLoaded);
    ~RuntimeImageLoader() { CancelLoaded(); }

    void LoadSpriteAsset(const std::string& assetbundleName, const std::string& assetName, bool syncLoad);
    void LoadIconAsset(const std::string& assetName, bool syncLoad);
    void CancelLoaded();

private:
    struct State {
        uint32_t m_LoadSessionID = 0;
        AssetRefHolder m_assetRefHolder;
        std::function<void(Sprite* sprite)> m_OnSpriteLoadedCallback;
    };
    std::function<void(Sprite* sprite, const AssetRefPtr& bundle)> NextAnswer();
    std::shared_ptr<State> state_;
};

class CSGUIImage : public Component {
public:
    Ref<UIImage> IconImage;  // defaults to the image on the same object
    bool m_DisableImageOnAwake = false;
    bool waitForDownload = true;  // while an icon loads, shows a blank image instead of hiding it
    bool IsSetNativeSize = false, IsOverridePivot = false;
    float fadeTime = 0;  // seconds; 0: no fade
    Color fadeColor = Color::white;
    bool fadeAlpha = false;  // fades in from transparent instead of from black
    Ref<Component> m_UIEffectBase;
    Strong<CSGUIIconMaterialConfig> m_SpriteMaterialConfig;

    virtual void SetIcon(const std::string& icon);
    void SetSprite(const std::string& ab, const std::string& asset);
    virtual void SetTexture(const std::string& ab, const std::string& asset);
    void LoadIconAsset(const std::string& name);
    void LoadSpriteAsset(const std::string& assetBundleName, const std::string& assetName);
    void CancelLoaded();
    void SetColor(const Color& color);
    void SetSpriteMaterialConfig(const std::string& spriteName) { ApplySpriteMaterialConfig(spriteName); }

    bool disableImageOnAwake() const { return m_DisableImageOnAwake; }
    void SetDisableImageOnAwake(bool disable) { m_DisableImageOnAwake = disable; }

    void EnableShaderEffect(bool flag);  // switches m_UIEffectBase on or off as soon as the next sprite is shown
    void DisableShaderEffect();

    void Awake() override;
    void OnDestroy() override { m_ColorTween.Kill(); }

    BOOST_DESCRIBE_CLASS(CSGUIImage, (Component),
                         (IconImage, m_DisableImageOnAwake, waitForDownload, IsSetNativeSize, IsOverridePivot, fadeTime,
                          fadeColor, fadeAlpha, m_UIEffectBase, m_SpriteMaterialConfig, SetSpriteMaterialConfig,
                          SetIcon, SetSprite, LoadIconAsset, LoadSpriteAsset),
                         (), ())

protected:
    bool isAskedFor() const { return !m_IconName.empty(); }
    void ClearSprite();

private:
    // Returns whether this component was the last to request a sprite for the image. If not, its result must not be
    // shown.
    bool isWanted() const { return IconImage && IconImage->wish() == wish_; }
    void FindImage();
    RuntimeImageLoader& runtimeImageLoader();
    void OnSpriteLoaded(Sprite* sprite);
    void ApplySpriteMaterialConfig(const std::string& spriteName);
    void EnableShaderEffect();
    void FadeFrom(const Color& color);

    std::string m_IconName;  // the shown or requested sprite
    uint32_t wish_ = 0;      // the image's request number after this component's last request
    Tween m_ColorTween;
    // what EnableShaderEffect has requested; nullopt: the template's setting
    std::optional<bool> m_UIEffectBaseRuntimeEnabled;
    bool m_WasLoaded = false;
    std::unique_ptr<RuntimeImageLoader> m_RuntimeImageLoader;
};

// Shows the sprite named in its template when it starts, unless another one has been requested before.
class CSGUIImageLoader : public CSGUIImage {
public:
    std::string assetBundleNameToLoad, assetNameToLoad;
    void SetTexture(const std::string& ab, const std::string& asset) override;
    void Start() override;
    BOOST_DESCRIBE_CLASS(CSGUIImageLoader, (CSGUIImage), (assetBundleNameToLoad, assetNameToLoad), (), ())

private:
    bool _hasStarted = false;
};

}  // namespace client
