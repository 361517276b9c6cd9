// The shadows that a directional light casts into a camera's view: a texture with the distance from the light to the
// nearest surface. `Lit` in Prelude.glsl.cpp compares it with the surfaces that are drawn. It is only made for lights
// whose `shadows` are set, and only one light can cast shadows into a view.
//
//     const ShadowMap shadows = ShadowMap::Draw(camera);   // before the camera collects what it draws
//     shadows.Describe(frame, lights);
//     painter.SetShadowMap(shadows.texture.get());         // null if nothing casts a shadow
#pragma once

#include "engine/render/Light.h"
#include "engine/render/Painter.h"

namespace engine {

struct ShadowMap {
    Strong<RenderTexture> texture;

    static ShadowMap Draw(const Camera& camera);
    // Returns the matrix from clip space to texture coordinates and depth, which run from 0 to 1.
    static Matrix4 FromClip() { return Matrix4::TRS({0.5f, 0.5f, 0.5f}, Quat::identity, {0.5f, 0.5f, 0.5f}); }
    // Writes the values that the shaders need. `lights` are those that `frame` lists.
    void Describe(FrameConstants& frame, const Light::Chosen& lights) const;

private:
    void DrawCasters(const Matrix4& view, const Bounds& area, const DrawList& casters);

    const Light* light_ = nullptr;  // only compared, never dereferenced
    Matrix4 fromWorld_;             // to the texture and its depth, each 0 to 1
    float range_ = 0, texel_ = 0;   // in metres
    bool isSoft_ = false;
};

}  // namespace engine
