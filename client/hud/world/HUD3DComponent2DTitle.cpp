#include "client/hud/world/HUD3DComponent2DTitle.h"

#include "client/common/KilnUtility.h"

namespace client {

static const std::vector<Vec2> wholePicture{{0, 1}, {1, 1}, {0, 0}, {1, 0}};

void HUD3DComponent2DTitle::InitStaticFields(Strong<HUD3DComponent2DTitleAsset> globalAsset) {
    titles_.clear();
    globalHUD3DComponent2DTitleAsset = std::move(globalAsset);
    if (!globalHUD3DComponent2DTitleAsset) return;
    for (HUD3DComponent2DTitleCache& each : globalHUD3DComponent2DTitleAsset->m_TitleData) {
        if (!each.material) continue;
        if (each.sprite) {
            if (each.rect.size() == Vec2()) each.rect = each.sprite->rect();
            if (!each.mainTexture) each.mainTexture = each.sprite->texture();
            if (each.uv.empty()) each.uv = each.sprite->uvs();
        }
        titles_[each.material->name()] = &each;
    }
}

void HUD3DComponent2DTitle::Prepare() {
    if (m_RuntimeQuadMesh) return;
    m_RuntimeQuadMesh = KilnUtility::CreateQuad();
    m_RuntimeQuadMesh->SetUvs(0, wholePicture);
    m_MeshRenderer->SetMesh(m_RuntimeQuadMesh.get());
    m_MeshRenderer->SetSortingLayerName(m_SortLayerName);
    m_MeshRenderer->SetSortingOrder(m_SortLayerOrder);
}

void HUD3DComponent2DTitle::SetTitle(const std::string& name) {
    auto found = titles_.find(name);
    shown_ = found == titles_.end() ? nullptr : found->second;
    if (!shown_) return;
    Prepare();
    m_IsCommon = m_DefaultMaterial && shown_->mainTexture && shown_->uv.size() == 4 &&
                 shown_->material->shader() == m_DefaultMaterial->shader();
    m_RuntimeQuadMesh->SetUvs(0, m_IsCommon ? shown_->uv : wholePicture);
    m_MeshRenderer->SetSharedMaterial(m_IsCommon ? m_DefaultMaterial.get() : shown_->material.get());
    Paint();
    const Vec2 size = shown_->rect.size() / m_PixelPerMeter;
    transform().SetLocalScale({size.x, size.y, 1});
    m_Offest = {0, m_UseH ? size.y : m_Offset, 0};
    m_Size = {0, size.y, 0};
}

void HUD3DComponent2DTitle::SetDisanceAplha(float alpha) {
    if (alpha == std::exchange(m_LastAlpha, alpha) || !shown_) return;
    Paint();
}

void HUD3DComponent2DTitle::Paint() {
    static const int texture = PropertyId("_MainTex"), tint = PropertyId("_Tint");
    static PropertyBlock block;
    const Material* material = m_MeshRenderer->sharedMaterial();
    block.Clear();
    if (m_IsCommon) block.SetTexture(texture, shown_->mainTexture.get());
    block.SetColor(tint, (material ? material->GetColor(tint) : Color::white).withAlpha(m_LastAlpha));
    m_MeshRenderer->SetPropertyBlock(&block);
}

}  // namespace client
