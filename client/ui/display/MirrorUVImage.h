// Images composed of mirrored or stretched parts of a sprite, which saves texture space.
#pragma once

#include "client/Common.h"
#include "engine/ui/MeshEffect.h"
#include "engine/ui/UIImage.h"

namespace client {

// Draws a simple image as two halves that mirror each other. Of a sliced image, only the middle column or row is
// mirrored.
class MirrorUVImage : public MeshEffect {
public:
    bool horizontal = true;  // true: left and right halves; false: top and bottom
    float uvOffset = 0.001f;
    bool flip = false;  // swaps which half shows the sprite unmirrored

    void ModifyMesh(VertexHelper& mesh) override;
    BOOST_DESCRIBE_CLASS(MirrorUVImage, (MeshEffect), (horizontal, uvOffset, flip), (), ())

private:
    void OnSimpleSprite(VertexHelper& mesh) const;
    void OnSliceSprite(VertexHelper& mesh, const Vec4& border) const;
};

// Draws an image as four mirrored quarters; the upper left one shows the sprite unmirrored.
class QuadUVImage : public MeshEffect {
public:
    bool generated = true;
    float uvOffsetX = 0.002f, uvOffsetY = 0.002f;

    void ModifyMesh(VertexHelper& mesh) override;
    BOOST_DESCRIBE_CLASS(QuadUVImage, (MeshEffect), (generated, uvOffsetX, uvOffsetY), (), ())
};

// A sliced image whose middle keeps its size while the borders stretch.
class ReverseSlicedImage : public UIImage {
public:
    bool reverseSliced = false;  // unused; kept so that templates load
    BOOST_DESCRIBE_CLASS(ReverseSlicedImage, (UIImage), (reverseSliced), (), ())

protected:
    void OnPopulateMesh(VertexHelper& mesh) override;

private:
    void GenerateSlicedSprite(VertexHelper& mesh) const;
};

}  // namespace client
