// The base of everything that a canvas can draw. Derived classes fill a mesh; the canvas combines all meshes.
//
//     class Badge : public Graphic {
//         void OnPopulateMesh(VertexHelper& mesh) override { mesh.Clear(); mesh.AddQuad(...); }
//     };
//
// Setters only mark what is out of date. The mesh is built once, in the UI step of the frame.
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
    // The claimed material or, without a claim, the graphic's own. Null: the default material of its type.
    Material* material() const { return material_.get().get(); }
    virtual Material* ownMaterial() const { return material_.own().get(); }
    virtual void SetMaterial(Material* material);
    // claims the material; null releases the claim
    void SetMaterial(Claim<Strong<Material>>& forAWhile, Material* material);
    Material& drawnMaterial() { return material_.isClaimed() && material() ? *material() : usualLook(); }
    // The material that is drawn while no other one is claimed.
    virtual Material& usualLook();
    // A factor for the colour, set by a control to show its state. It doesn't change `color`.
    const Color& tint() const { return tint_; }
    void SetTint(const Color& tint);
    virtual Texture* mainTexture();

    RectTransform& rectTransform() const { return RectTransform::Of(sceneObject()); }
    // the canvas on the same object or on the nearest parent that has one
    Canvas* canvas() const;
    int depth() const { return place_.canvas ? place_.index : -1; }  // index in the canvas's drawing order, or -1

    virtual void SetNativeSize() {}  // resizes the rectangle to the size of its image
    // Returns whether a point in the canvas's space is inside the graphic's rectangle.
    bool Covers(const Vec2& point) const;
    // Whether it receives pointer events.
    bool raycastTarget = true;
    // Returns whether a point inside the graphic's rectangle receives pointer events. To be overridden by types with
    // another shape.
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

    void Rebuild();  // builds the mesh and applies the mesh effects

    Color color_ = Color::white, tint_ = Color::white;
    Claimed<Strong<Material>> material_;
    VertexHelper mesh_;
    bool verticesDirty_ = false, materialDirty_ = false;

    // The graphic's state within its canvas. Maintained by CanvasPicture.
    struct Place {
        Canvas* canvas = nullptr;
        int index = -1;
        // matrix from the graphic to the space of its block (the CanvasGroup with which it moves and fades), or of the
        // canvas if it is in no block
        Matrix4 matrix;
        float alpha = 1;         // combined alpha of the groups above, up to the graphic's block
        bool hasGrown = false;   // whether the mesh has ever needed more vertices than were reserved for it
        bool isWritten = false;  // whether the present mesh has been copied to the vertices of the canvas
    } place_;
};

}  // namespace engine
