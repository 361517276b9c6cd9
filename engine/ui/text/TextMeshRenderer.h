// A text mesh in the world: names over heads, signs. One unit of its font size is one metre, so scale its object down.
//
// What changes until the interface's step of the frame shows in that frame. Colours cost only themselves.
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
    static void UpdateAll();  // the interface calls it

    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;
    void RectChanged() override { VerticesChanged(); }

    BOOST_DESCRIBE_CLASS(TextMeshRenderer, (Renderer, TextMesh), (), (), (color_))

protected:
    Mesh* drawnMesh() override { return mesh_.get(); }
    const RectTransform& area() const override { return RectTransform::Of(sceneObject()); }
    Color baseColor() const override { return Color::white; }  // its own colour comes when all else is done
    void VerticesChanged() override { Note(Shape); }
    void LayoutChanged() override {}
    Material& usualMaterial() override;

private:
    enum Change : uint8_t { None, Paint, Shape };
    void Note(Change change);
    void WriteShape();
    void WriteColors();
    void ShowMaterials();

    Color color_ = Color::white;
    Strong<Mesh> mesh_;
    std::vector<Strong<Material>> looks_;  // one for each texture
    size_t shown_ = 0;                     // of these
    Change change_ = None;
};

}  // namespace engine
