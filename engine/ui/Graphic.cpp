/*
 * Holds the colour, tint and material of something drawn on a canvas and turns changes to them
 * into work for later. Setters raise a dirty flag and report the graphic to Interface, whose
 * update calls Rebuild and then has the canvas's picture take over the new mesh. Enabling ties the
 * graphic to its rectangle and marks everything as out of date; disabling unties it and makes the
 * picture forget it.
 */
#include "engine/ui/Graphic.h"

#include "engine/core/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "engine/ui/InterfaceShaders.h"
#include "engine/ui/MeshEffect.h"
#include "engine/ui/layout/Layout.h"

namespace engine {

void Graphic::SetColor(const Color& color) {
    if (std::memcmp(&color, &color_, sizeof color) == 0) return;
    color_ = color;
    SetVerticesDirty();
}

void Graphic::SetTint(const Color& tint) {
    if (std::memcmp(&tint, &tint_, sizeof tint) == 0) return;
    tint_ = tint;
    SetVerticesDirty();
}

void Graphic::SetMaterial(Material* material) {
    if (material == material_.own().held()) return;
    material_ = Strong<Material>(material);
    SetMaterialDirty();
}
void Graphic::SetMaterial(Claim<Strong<Material>>& forAWhile, Material* material) {
    material ? forAWhile.Set(material_, material) : forAWhile.End();
    SetMaterialDirty();
}

Material& Graphic::usualLook() {
    return ownMaterial() ? *ownMaterial() : InterfaceShaders::imageMaterial();
}
Texture* Graphic::mainTexture() {
    static const Property mainTexture = "_MainTex";
    Texture* own = material() ? material()->GetTexture(mainTexture) : nullptr;
    return own ? own : &Texture::white();
}

Canvas* Graphic::canvas() const {
    return Canvas::Above(transform());
}

bool Graphic::Covers(const Vec2& point) const {
    if (!place_.canvas) return false;
    // The point is in the canvas's space, so the inverse matrix takes it to the space of the
    // rectangle. A graphic without a canvas, or with 0 in m[15], covers nothing.
    const Matrix4 toGraphic = place_.canvas->picture_.MatrixOf(*this).inverse();
    const bool hidden = toGraphic.m[15] == 0;
    return !hidden && rectTransform().rect().Contains(toGraphic.Point({point.x, point.y, 0}).xy());
}

void Graphic::SetVerticesDirty() {
    if (!std::exchange(verticesDirty_, true)) Interface::NoteDirty(*this);
}
void Graphic::SetMaterialDirty() {
    // With verticesDirty_ set, the graphic is already listed. If the material is marked first and
    // the vertices after it, the graphic is listed twice, and the second entry normally finds both
    // flags cleared.
    if (!std::exchange(materialDirty_, true) && !verticesDirty_) Interface::NoteDirty(*this);
}
void Graphic::SetLayoutDirty() {
    if (activeAndEnabled()) Layout::Mark(rectTransform());
}
void Graphic::SetAllDirty() {
    SetLayoutDirty();
    SetVerticesDirty();
    SetMaterialDirty();
}

void Graphic::OnEnable() {
    RectTransform& rect = RectTransform::Of(sceneObject());
    rect.AddListener(this);
    // The first graphic enabled on an object takes the role, and a later one leaves it alone.
    if (!rect.roles.graphic) rect.roles.graphic = this;
    Canvas::NoteStructure(rect);
    SetAllDirty();
}

void Graphic::OnDisable() {
    RectTransform& rect = rectTransform();
    rect.RemoveListener(this);
    RectTransform::Leave(rect.roles.graphic, *this);
    if (place_.canvas) place_.canvas->picture_.Forget(*this);
    Canvas::NoteStructure(rect);
    Layout::Mark(rect);
}

void Graphic::RectChanged() {
    SetVerticesDirty();
}

void Graphic::OnPopulateMesh(VertexHelper& mesh) {
    mesh.Clear();
    mesh.AddQuad(rectTransform().rect(), {0, 0, 1, 1}, color_.bytes());
}

void MeshEffect::Redraw() {
    if (Graphic* graphic = GetComponent<Graphic>()) graphic->SetVerticesDirty();
}

void Graphic::Rebuild() {
    // Cleared before the mesh is filled, so that a change made during the build lists the graphic
    // again for the next round.
    verticesDirty_ = false;
    OnPopulateMesh(mesh_);
    const auto& components = sceneObject().components();
    if (components.size() <= 2) return;  // only the transform and this graphic, so there are no mesh effects
    for (size_t i = 0; i < components.size(); ++i)
        if (auto* effect = dynamic_cast<MeshEffect*>(components[i].get())) effect->ModifyMesh(mesh_);
}

}  // namespace engine
