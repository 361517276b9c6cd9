// What a canvas can draw. Kinds of it fill a mesh; the canvas puts all of them together.
//
//     class Badge : public Graphic {
//         void OnPopulateMesh(VertexHelper& mesh) override { mesh.Clear(); mesh.AddQuad(...); }
//     };
//
// Setters only note what is out of date; the mesh is built once, in the interface's step of the frame.
#pragma once

#include "engine/core/Claimed.h"
#include "engine/core/Component.h"
#include "engine/render/Material.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/VertexHelper.h"

namespace engine {

class Camera;

class Graphic : public Component, public RectListener {
public:
    const Color& color() const { return color_; }
    void SetColor(const Color& color);
    // Its own, unless somebody wants another one for a while; none: the usual one of its kind.
    Material* material() const { return material_.get().get(); }
    virtual Material* ownMaterial() const { return material_.own().get(); }
    virtual void SetMaterial(Material* material);
    void SetMaterial(Claim<Strong<Material>>& forAWhile, Material* material);  // none: no longer
    Material& drawnMaterial() { return material_.isClaimed() && material() ? *material() : usualLook(); }
    // While nobody wants another one.
    virtual Material& usualLook();
    // What a control does to its colours for the moment; the graphic's own stays.
    const Color& tint() const { return tint_; }
    void SetTint(const Color& tint);
    virtual Texture* mainTexture();

    RectTransform& rectTransform() const { return RectTransform::Of(sceneObject()); }
    Canvas* canvas() const;                                          // the nearest above, or on the same object
    int depth() const { return place_.canvas ? place_.index : -1; }  // its place in the canvas's drawing order

    virtual void SetNativeSize() {}  // as large as what it shows
    // Whether it lies under a point of its canvas's space.
    bool Covers(const Vec2& point) const;
    // Fingers and pointers meet it.
    bool raycastTarget = true;
    // For kinds with another outline than their rectangle.
    virtual bool IsRaycastLocationValid(const Vec2& screenPoint, Camera* eventCamera) { return true; }

    virtual void SetVerticesDirty();
    virtual void SetLayoutDirty();
    virtual void SetMaterialDirty();
    void SetAllDirty();

    void OnEnable() override;
    void OnDisable() override;
    void RectChanged() override;

    BOOST_DESCRIBE_CLASS(Graphic, (Component), (raycastTarget, color, SetColor, SetNativeSize), (), (color_, material_))

protected:
    virtual void OnPopulateMesh(VertexHelper& mesh);

private:
    friend class CanvasPicture;
    friend class Interface;

    void Rebuild();  // mesh and effects

    Color color_ = Color::white, tint_ = Color::white;
    Claimed<Strong<Material>> material_;
    VertexHelper mesh_;
    bool verticesDirty_ = false, materialDirty_ = false;

    // The canvas's notes.
    struct Place {
        Canvas* canvas = nullptr;
        int index = -1;
        Matrix4 matrix;          // to its block's space, or the canvas's
        float alpha = 1;         // from the groups there
        bool hasGrown = false;   // once outgrew its place
        bool isWritten = false;  // its mesh stands there as it is
    } place_;
};

}  // namespace engine
