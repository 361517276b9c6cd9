// What an icon shows while its picture is on its way, and when there is none.
#include "client/assets/patch/UpdateManager.h"
#include "client/assets/patch/WWWLoader.h"
#include "client/gui/display/CSGUIImage.h"
#include "engine/ui/InterfaceTweens.h"

namespace client {

// Asking again for the current name does nothing, so a running fade or load isn't restarted.
void CSGUIImage::SetIcon(const std::string& icon) {
    if (icon == m_IconName) return;
    DisableShaderEffect();
    m_IconName = icon;
    if (icon.empty() || waitForDownload) ClearSprite();
    // With `waitForDownload` the image stays enabled but has been cleared; otherwise it is hidden
    // until OnSpriteLoaded() enables it.
    if (IconImage) IconImage->SetEnabled(waitForDownload);
    if (icon.empty())
        CancelLoaded();
    else
        LoadIconAsset(icon);
}

void CSGUIImage::SetSprite(const std::string& ab, const std::string& asset) {
    if (ab.empty()) return ClearSprite();
    const bool fades = IconImage && IconImage->enabled() && fadeTime > 0;
    if (!waitForDownload) {
        if (fades) IconImage->SetColor(Color::black);
        UpdateManager* updates = UpdateManager::Instance();
        WWWLoader* loader = WWWLoader::Instance();
        // If a download of the bundle starts, no sprite is loaded in this call.
        if (updates && loader && loader->TryStartDownload(ab)) {
            if (fades) FadeFrom(Color::black);
            return;
        }
    }
    LoadSpriteAsset(ab, asset);
}

// Needs an IconImage and a positive `fadeTime`, which both callers check. The previous tween is
// killed, or two would set the color at once.
void CSGUIImage::FadeFrom(const Color& color) {
    IconImage->SetColor(color);
    m_ColorTween.Kill();
    m_ColorTween = InterfaceTweens::Colorize(*IconImage, fadeColor, fadeTime);
}

// None when its bundle failed.
void CSGUIImage::OnSpriteLoaded(Sprite* sprite) {
    if (!IconImage || !sprite) {
        m_IconName.clear();  // so that the same icon can be asked for again
        return;
    }
    // From here on SetIcon() compares with the sprite's own name, not the requested one.
    m_IconName = sprite->name();
    m_WasLoaded = true;
    IconImage->SetOverrideSprite(sprite);
    IconImage->SetEnabled(true);
    ApplySpriteMaterialConfig(m_IconName);
    if (fadeTime > 0) FadeFrom(fadeAlpha ? Color{1, 1, 1, 0} : Color::black);
    if (IsSetNativeSize) IconImage->SetNativeSize();
    // Converts pixels to a share of the size: (32, 16) in a 64 x 64 sprite gives (0.5, 0.25).
    if (IsOverridePivot) IconImage->rectTransform().SetPivot(sprite->pivot() / sprite->rect().size());
    EnableShaderEffect();
}

}  // namespace client
