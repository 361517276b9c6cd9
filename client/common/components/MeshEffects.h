// Components beside an image or a text that change its corners before it is drawn.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/core/Time.h"
#include "engine/math/Gradient.h"
#include "engine/ui/MeshEffect.h"
#include "engine/ui/UIImage.h"

namespace client {

// Colours across and up, mixed. In templates they are bytes: [255, 128, 0, 255].
class GradientMeshEffect : public MeshEffect {
public:
    Color32 topColor{255, 255, 255, 255}, bottomColor{0, 0, 0, 255}, leftColor{255, 255, 255, 255},
        rightColor{255, 255, 255, 255};
    bool isHorizontal = false, isVertical = true;
    float HtoV = 1;  // 0: only across, 1: only up
    void ModifyMesh(VertexHelper& mesh) override;
    using MeshEffect::Redraw;
    BOOST_DESCRIBE_CLASS(GradientMeshEffect, (MeshEffect),
                         (topColor, bottomColor, leftColor, rightColor, isHorizontal, isVertical, HtoV), (), ())
};

// The place along a colour ramp, for shaders that look the colour up: in red, with the ramp's row in green.
class GradientRamp : public MeshEffect {
public:
    float m_RampU = 0, m_RampV = 0;
    bool m_Horizontal = false;
    void ModifyMesh(VertexHelper& mesh) override;
    BOOST_DESCRIBE_CLASS(GradientRamp, (MeshEffect), (m_RampU, m_RampV, m_Horizontal), (), ())
};

// Two gradients times each other, over every letter or over the whole text. Colours while it is off, too.
class Gradient_Text : public MeshEffect {
public:
    Gradient m_HorizontalGradient, m_VerticalGradient;
    bool m_PerQuad = true;
    void ModifyMesh(VertexHelper& mesh) override;
    BOOST_DESCRIBE_CLASS(Gradient_Text, (MeshEffect), (m_HorizontalGradient, m_VerticalGradient, m_PerQuad), (), ())
};

// Every letter in two halves: top to centre, centre to bottom.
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

// Makes a single quad larger on all sides.
class MeshScaleOffset : public MeshEffect {
public:
    Vec2 m_ScaleOffset;
    int frameCount() const { return Time::frameCount(); }
    void ModifyMesh(VertexHelper& mesh) override;
    BOOST_DESCRIBE_CLASS(MeshScaleOffset, (MeshEffect), (m_ScaleOffset, frameCount), (), ())
};

// Moves the corners of a single quad along its upright edges: 1 leaves one in place, 0 takes it to the other end.
class SpriteFlip : public MeshEffect {
public:
    float bottomLeft = 0, topLeft = 1, bottomRight = 0, topRight = 1;
    bool verticalFilp = true;
    void ModifyMesh(VertexHelper& mesh) override;
    BOOST_DESCRIBE_CLASS(SpriteFlip, (MeshEffect), (bottomLeft, topLeft, bottomRight, topRight, verticalFilp), (), ())
};

// Draws a sprite by its own outline, so that its empty corners cost nothing.
class PolygonImage : public MeshEffect {
public:
    Ref<UIImage> image;  // those on its own object, unless others are given
    Ref<RectTransform> rectTransform;
    void ModifyMesh(VertexHelper& mesh) override;
    BOOST_DESCRIBE_CLASS(PolygonImage, (MeshEffect), (image, rectTransform), (), ())
};

// What lies over what: a canvas of its own for parts of the interface, the renderers for everything else.
class UIRenderOrder : public Component {
public:
    std::string sortingLayerName;
    int sortingOrder = 0;
    bool isUI = false;
    void Start() override;
    BOOST_DESCRIBE_CLASS(UIRenderOrder, (Component), (sortingLayerName, sortingOrder, isUI), (), ())
};

}  // namespace client
