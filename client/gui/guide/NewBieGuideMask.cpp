#include "client/gui/guide/NewBieGuideMask.h"

#include "engine/ui/events/EventSystem.h"

namespace client {

void NewBieGuideMask::Awake() {
    if (auto* image = GetComponent<UIImage>()) m_Material = image->material();
}
void NewBieGuideMask::OnEnable() {
    if (m_Canvas) return;
    const SceneObject* layer = SceneObject::Find(m_CanvasLayerName);
    m_Canvas = layer ? layer->GetComponent<Canvas>() : nullptr;
}

void NewBieGuideMask::SetRect(float lef, float top, float right, float bottom) {
    if (!m_Material) return;
    m_Material->SetVector("_MaskRect", {lef, top, right, bottom});
    m_Material->SetFloat("_ShowMask", 1);
    m_Material->SetFloat("_Scale", scale);
}

void NewBieGuideMask::GetTargetArea(RectTransform* target, float lef, float top, float right, float bottom) {
    if (!target || !m_Canvas) return;
    // measures the element without its rotation, since the hole is never rotated
    const Quat turned = target->rotation();
    target->SetRotation(Quat::identity);
    const std::array<Vec3, 4> corners = target->worldCorners();
    target->SetRotation(turned);
    const Vec2 low = ScreenPlace::Of(corners[0], m_Canvas->camera());
    const Vec2 high = ScreenPlace::Of(corners[2], m_Canvas->camera());
    SetRect(lef + low.x, top + low.y, right + high.x, bottom + high.y);
    air_ = {lef, top, right, bottom};
    target->localToWorld();  // a later move of a parent changes the version only if the matrix has been read
    placed_.AreOthers(target->version(), target->size(), m_Canvas->pixelSize());
}

// Follows the element when it moves, for example when the phone is turned.
void NewBieGuideMask::LateUpdate() {
    if (air_ && Target && m_Canvas && placed_.AreOthers(Target->version(), Target->size(), m_Canvas->pixelSize()))
        GetTargetArea(Target.get(), air_->x, air_->y, air_->z, air_->w);
}

void NewBieGuideMask::ShowTargetArea(float lef, float top, float right, float bottom) {
    if (!Target) return;
    scale = 0;
    GetTargetArea(Target.get(), lef, top, right, bottom);
}

// ---- animation

void NewBieGuideMask::ShowScale(float value) {
    scale = value;
    if (m_Material) m_Material->SetFloat("_Scale", scale);
}
void NewBieGuideMask::MaskDotweenStart(float lef, float top, float right, float bottom) {
    start = true;
    ShowScale(1);
    if (m_Material) m_Material->SetFloat("_ShowMask", 1);
    GetTargetArea(Target.get(), lef, top, right, bottom);
}
void NewBieGuideMask::MaskDotweenStartFromTarget(RectTransform* target, float lef, float top, float right,
                                                 float bottom) {
    Target = target;
    MaskDotweenStart(lef, top, right, bottom);
}
void NewBieGuideMask::MaskDotweenEnd() {
    start = false;
    ShowScale(0);
}
void NewBieGuideMask::FixedUpdate() {
    if (!start) return;
    start = scale > 0;
    ShowScale(start ? scale - 0.02f : 0);
}

}  // namespace client
