// A text mesh on a canvas. Each further material, such as that of images in the text, is drawn by a child object, which
// is created when it is first needed and then kept.
#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/text/TextMesh.h"

namespace engine {

class TextMeshGraphic : public Graphic, public TextMesh, public LayoutItem {
public:
    Material& usualLook() override { return fontSharedMaterial(); }
    using Graphic::SetMaterial;
    void SetMaterial(Material* material) override { SetFontSharedMaterial(material); }
    Material* ownMaterial() const override { return givenMaterial(); }
    Texture* mainTexture() override { return &font().texture(Font::Distances); }
    LayoutSize layoutSize(int axis) override { return {0, axis == 0 ? preferredWidth() : preferredHeight(), -1}; }
    void ForceMeshUpdate() { Build(); }

    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(TextMeshGraphic, (Graphic, TextMesh), (), (), ())

protected:
    void OnPopulateMesh(VertexHelper& mesh) override;
    const RectTransform& area() const override { return rectTransform(); }
    Color baseColor() const override { return color(); }
    void VerticesChanged() override {
        SetVerticesDirty();
        SetMaterialDirty();
    }
    void LayoutChanged() override { SetLayoutDirty(); }
    Material& usualMaterial() override;

private:
    void ShowParts(size_t count);
};

// A child object that draws one additional material of a text. Existing children are reused, also those that were
// copied together with the text.
class TextMeshPart : public Graphic {
public:
    Material& usualLook() override { return look ? *look : Graphic::usualLook(); }
    Texture* mainTexture() override { return picture ? picture.get() : Graphic::mainTexture(); }
    Strong<Material> look;
    Strong<Texture> picture;
    VertexHelper content;

    BOOST_DESCRIBE_CLASS(TextMeshPart, (Graphic), (), (), ())

protected:
    void OnPopulateMesh(VertexHelper& mesh) override { mesh = content; }
};

}  // namespace engine
