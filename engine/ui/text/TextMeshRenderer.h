// A text mesh in the world, such as a name over a head or a sign. A font size of 1 is one metre, so the object is
// usually scaled down.
//
// Changes made before the UI step of a frame are visible in that frame. Fading doesn't rebuild the text.
#pragma once

#include "engine/render/Renderer.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/text/TextMesh.h"

namespace engine {

class TextMeshRenderer : public Renderer, public TextMesh, public RectListener {
public:
    const Color& color() const { return color_; }
    void SetColor(const Color& color);
    void ForceMeshUpdate();
    static void UpdateAll();  // updates all texts that have changed; called in the UI step

    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;
    void RectChanged() override { VerticesChanged(); }

    BOOST_DESCRIBE_CLASS(TextMeshRenderer, (Renderer, TextMesh), (), (), (color_))

protected:
    Mesh* drawnMesh() override { return mesh_.get(); }
    const RectTransform& area() const override { return RectTransform::Of(sceneObject()); }
    // the mesh is built opaque; WriteColors then applies the alpha
    Color baseColor() const override { return color_.withAlpha(1); }
    void VerticesChanged() override { Note(Shape); }
    void LayoutChanged() override {}
    Material& usualMaterial() override;

private:
    enum Change : uint8_t { None, Alpha, Shape };
    void Note(Change change);
    void WriteShape();
    void WriteColors();
    void ShowMaterials();

    Color color_ = Color::white;
    Strong<Mesh> mesh_;
    std::vector<Strong<Material>> looks_;  // copies of the text's materials, one for each texture
    size_t shown_ = 0;                     // number of entries in `looks_` that are in use
    Change change_ = None;
};

}  // namespace engine
