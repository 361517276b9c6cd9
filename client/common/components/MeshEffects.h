// Components that modify the vertices of the image or text on the same object before it is drawn.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/core/Time.h"
#include "engine/math/Gradient.h"
#include "engine/ui/MeshEffect.h"
#include "engine/ui/UIImage.h"

namespace client {

// Blends a horizontal and a vertical gradient. In templates, the colours are given as bytes: [255, 128, 0, 255].
class GradientMeshEffect : public MeshEffect {
public:
    Color32 topColor{255, 255, 255, 255}, bottomColor{0, 0, 0, 255}, leftColor{255, 255, 255, 255},
        rightColor{255, 255, 255, 255};
    bool isHorizontal = false, isVertical = true;
    float HtoV = 1;  // 0: only the horizontal gradient, 1: only the vertical one
    void ModifyMesh(VertexHelper& mesh) override;
    using MeshEffect::Redraw;
    BOOST_DESCRIBE_CLASS(GradientMeshEffect, (MeshEffect),
                         (topColor, bottomColor, leftColor, rightColor, isHorizontal, isVertical, HtoV), (), ())
};

// For shaders that look up colours in a ramp texture: sets the red value of the vertex colours to the position along
// the ramp, and the green value to the ramp's row.
class GradientRamp : public MeshEffect {
public:
    float m_RampU = 0, m_RampV = 0;
    bool m_Horizontal = false;
    void ModifyMesh(VertexHelper& mesh) override;
    BOOST_DESCRIBE_CLASS(GradientRamp, (MeshEffect), (m_RampU, m_RampV, m_Horizontal), (), ())
};

// Replaces the vertex colours by the product of a horizontal and a vertical gradient, which span each letter
// (m_PerQuad) or the whole text. Also works while the component is disabled.
class Gradient_Text : public MeshEffect {
public:
    Gradient m_HorizontalGradient, m_VerticalGradient;
    bool m_PerQuad = true;
    void ModifyMesh(VertexHelper& mesh) override;
    BOOST_DESCRIBE_CLASS(Gradient_Text, (MeshEffect), (m_HorizontalGradient, m_VerticalGradient, m_PerQuad), (), ())
};

// Colours each letter with two gradients: from the top to the centre, and from there to the bottom.
class TextVerticalGradientThreeColor : public MeshEffect {
public:
    Color colorTop = Color::red, colorCenter = Color::blue, colorBottom = Color::green;
    bool MultiplyTextColor = false;
    void ModifyMesh(VertexHelper& mesh) override;
    BOOST_DESCRIBE_CLASS(TextVerticalGradientThreeColor, (MeshEffect),
                         (colorTop, colorCenter, colorBottom, MultiplyTextColor), (), ())

private:
    Color32 Tinted(const Color& color, const Color32& own) const;
};

// Enlarges a single quad on all sides.
class MeshScaleOffset : public MeshEffect {
public:
    Vec2 m_ScaleOffset;
    int frameCount() const { return Time::frameCount(); }
    void ModifyMesh(VertexHelper& mesh) override;
    BOOST_DESCRIBE_CLASS(MeshScaleOffset, (MeshEffect), (m_ScaleOffset, frameCount), (), ())
};

// Moves the vertices of a single quad along its vertical edges: 1 keeps a vertex in place, 0 moves it to the other end.
class SpriteFlip : public MeshEffect {
public:
    float bottomLeft = 0, topLeft = 1, bottomRight = 0, topRight = 1;
    bool verticalFilp = true;
    void ModifyMesh(VertexHelper& mesh) override;
    BOOST_DESCRIBE_CLASS(SpriteFlip, (MeshEffect), (bottomLeft, topLeft, bottomRight, topRight, verticalFilp), (), ())
};

// Draws a sprite by its outline instead of a rectangle, so that no time is spent on transparent corners.
class PolygonImage : public MeshEffect {
public:
    Ref<UIImage> image;  // this and rectTransform: if null, the component on the same object is used
    Ref<RectTransform> rectTransform;
    void ModifyMesh(VertexHelper& mesh) override;
    BOOST_DESCRIBE_CLASS(PolygonImage, (MeshEffect), (image, rectTransform), (), ())
};

// Sets the drawing order: through a canvas for UI elements, through the renderers for everything else.
class UIRenderOrder : public Component {
public:
    std::string sortingLayerName;
    int sortingOrder = 0;
    bool isUI = false;
    void Start() override;
    BOOST_DESCRIBE_CLASS(UIRenderOrder, (Component), (sortingLayerName, sortingOrder, isUI), (), ())
};

}  // namespace client
