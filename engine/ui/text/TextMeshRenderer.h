// A text mesh in the world: names over heads, signs. One unit of its font size is one metre, so scale its object down.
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

    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;
    void RectChanged() override { dirty_ = true; }

    BOOST_DESCRIBE_CLASS(TextMeshRenderer, (Renderer, TextMesh), (), (), (color_))

protected:
    Mesh* drawnMesh() override { return mesh_.get(); }
    const RectTransform& area() const override { return RectTransform::Of(sceneObject()); }
    Color baseColor() const override { return color_; }
    void VerticesChanged() override { dirty_ = true; }
    void LayoutChanged() override {}
    Material& usualMaterial() override;

private:
    Color color_ = Color::white;
    Strong<Mesh> mesh_;
    std::vector<Strong<Material>> looks_;  // one for each texture
    bool dirty_ = true;
};

}  // namespace engine
