// Pictures put together from a part of themselves, which saves most of the texture.
#pragma once

#include "client/Common.h"
#include "engine/ui/MeshEffect.h"
#include "engine/ui/UIImage.h"

namespace client {

// A plain image becomes two halves, one the mirror of the other; of a stretched one only the middle column or row does.
class MirrorUVImage : public MeshEffect {
public:
    bool horizontal = true;  // left and right; else top and bottom
    float uvOffset = 0.001f;
    bool flip = false;  // the other half shows the picture as it is

    void ModifyMesh(VertexHelper& mesh) override;
    BOOST_DESCRIBE_CLASS(MirrorUVImage, (MeshEffect), (horizontal, uvOffset, flip), (), ())

private:
    void OnSimpleSprite(VertexHelper& mesh) const;
    void OnSliceSprite(VertexHelper& mesh, const Vec4& border) const;
};

// Four quarters, of which the upper left one shows the picture as it is.
class QuadUVImage : public MeshEffect {
public:
    bool generated = true;
    float uvOffsetX = 0.002f, uvOffsetY = 0.002f;

    void ModifyMesh(VertexHelper& mesh) override;
    BOOST_DESCRIBE_CLASS(QuadUVImage, (MeshEffect), (generated, uvOffsetX, uvOffsetY), (), ())
};

// Its middle keeps its size, and the borders stretch.
class ReverseSlicedImage : public UIImage {
public:
    bool reverseSliced = false;  // kept in templates; nobody reads it
    BOOST_DESCRIBE_CLASS(ReverseSlicedImage, (UIImage), (reverseSliced), (), ())

protected:
    void OnPopulateMesh(VertexHelper& mesh) override;

private:
    void GenerateSlicedSprite(VertexHelper& mesh) const;
};

}  // namespace client
