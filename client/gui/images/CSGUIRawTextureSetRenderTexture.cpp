#include "client/gui/images/CSGUIRawTextureSetRenderTexture.h"

#include "engine/render/Render.h"

namespace client {

void CSGUIRawTextureSetRenderTexture::Start() {
    const Vec2 own = RectTransform::Of(sceneObject()).rect().size() * size;
    const Vec2 wanted = UseScreenSize ? Vec2(float(Render::screenWidth()), float(Render::screenHeight())) : own;
    m_RenderTexture =
        MakeAsset<RenderTexture>(std::max(1, int(wanted.x)), std::max(1, int(wanted.y)), 24, renderTextureFormat);
    if (targetCamera) targetCamera->SetTargetTexture(m_RenderTexture.get());
    if (!rawImage) return;
    if (materialKey.empty()) return rawImage->SetTexture(m_RenderTexture.get());
    // makes a private copy, since the default material is shared
    if (!rawImage->material()) rawImage->SetMaterial(rawImage->drawnMaterial().Copy().get());
    rawImage->drawnMaterial().SetTexture(materialKey, m_RenderTexture.get());
}

void CSGUIRawTextureSetRenderTexture::OnDestroy() {
    if (!m_RenderTexture) return;
    if (targetCamera && targetCamera->targetTexture() == m_RenderTexture.get()) targetCamera->SetTargetTexture(nullptr);
    if (rawImage && rawImage->texture() == m_RenderTexture.get()) rawImage->SetTexture(nullptr);
    m_RenderTexture = nullptr;
}

}  // namespace client
