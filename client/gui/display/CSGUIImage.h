// Shows sprites out of bundles on an image, and asks for the next one only once:
//
//     image.SetIcon("icon_sword");                       // wherever the atlas index says that it lies
//     image.SetSprite("ui/portraits.ab", "elder");       // from a bundle, downloaded first if it has to be
//
// Of several wishes the last counts, however late the others arrive.
#pragma once

#include "client/assets/bundles/AssetRef.h"
#include "client/gui/display/SpriteMaterials.h"
#include "engine/tween/Tween.h"
#include "engine/ui/UIImage.h"

namespace client {

// One sprite at a time, with its bundle. Dies with its owner; what arrives later goes unheard.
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
    Ref<UIImage> IconImage;  // that on the same object, if not said otherwise
    bool m_DisableImageOnAwake = false;
    bool waitForDownload = true;  // while the next icon loads: an image without sprite, else none
    bool IsSetNativeSize = false, IsOverridePivot = false;
    float fadeTime = 0;  // seconds; 0: no fade
    Color fadeColor = Color::white;
    bool fadeAlpha = false;  // comes out of nothing instead of black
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

    void EnableShaderEffect(bool flag);  // from the next sprite on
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
    // Nobody has put another picture there since.
    bool isWanted() const { return IconImage && IconImage->wish() == wish_; }
    void FindImage();
    RuntimeImageLoader& runtimeImageLoader();
    void OnSpriteLoaded(Sprite* sprite);
    void ApplySpriteMaterialConfig(const std::string& spriteName);
    void EnableShaderEffect();
    void FadeFrom(const Color& color);

    std::string m_IconName;  // what it shows, or is to show
    uint32_t wish_ = 0;      // of the image then
    Tween m_ColorTween;
    std::optional<bool> m_UIEffectBaseRuntimeEnabled;  // none: stays as it is
    bool m_WasLoaded = false;
    std::unique_ptr<RuntimeImageLoader> m_RuntimeImageLoader;
};

// Shows what its template names as soon as it starts, unless somebody has asked for something else by then.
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
