/*
 * Finds the first chosen light that casts shadows, fits a box in the light's space around the
 * camera's view, and draws the depth of the casters inside it into a temporary square texture.
 * Draw runs the steps, and the box passes from ViewOf through CollectCasters and Steady to
 * DrawCasters, which also stores the matrix from world to texture. If a step finds nothing to do,
 * the texture stays null and Describe writes nothing.
 */
#include "engine/render/ShadowMap.h"

#include "engine/core/Transform.h"
#include "engine/render/BuiltInShaders.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawTogether.h"
#include "engine/render/Quality.h"
#include "engine/render/RenderScene.h"

namespace engine {
namespace {

// The smallest size of a texel, in metres. The width of soft edges depends on it.
constexpr float finestTexel = 0.005f, finestSoftTexel = 0.012f;

// Null is accepted and counts as casting nothing, so lists can be searched without a check.
bool CastsShadows(const Light* light) {
    return light && light->lightType == LightType::Directional && light->shadows != LightShadows::None;
}

const Light* LightWithShadows(const Camera& camera) {
    if (std::none_of(Light::all().begin(), Light::all().end(), CastsShadows)) return nullptr;
    // A camera with a replacement shader gets no shadows, nor does any camera while the quality
    // level turns them off.
    if (Quality::current().shadows <= 0 || camera.replacementShader()) return nullptr;
    const Light::Chosen lights = Light::Choose(camera.transform().position(), camera.cullingMask);
    const auto* found = std::find_if(lights.begin(), lights.end(), CastsShadows);
    return found == lights.end() ? nullptr : *found;
}

// Returns the box around what the camera sees up to a distance, in the space of the light.
Bounds ViewOf(const Camera& camera, float distance, const Matrix4& toLight) {
    const Matrix4 fromClip = (camera.projection() * camera.view()).inverse();
    // Position of `distance` between the near and the far plane. With planes at 1 and 101 and a
    // distance of 51, it is 0.5, so each far corner is pulled halfway back along its edge of the
    // view. The 1e-3 prevents a division by zero if both planes coincide.
    const float share = Clamp01((distance - camera.nearPlane) / std::max(1e-3f, camera.farPlane - camera.nearPlane));
    std::optional<Bounds> box;
    for (const Vec2 corner : {Vec2{-1, -1}, {1, -1}, {-1, 1}, {1, 1}}) {
        const Vec3 near = fromClip.Project({corner.x, corner.y, -1}), far = fromClip.Project({corner.x, corner.y, 1});
        for (const Vec3& each : {toLight.Point(near), toLight.Point(Lerp(near, far, share))}) {
            // The box starts at the first corner; starting at the origin would stretch it to a
            // point that the view may not contain.
            if (!box) box = Bounds{each, {}};
            box->Encapsulate(each);
        }
    }
    return *box;
}

// Rounds one side of the area: it changes its size rarely and moves by whole texels, since the edges of shadows would
// otherwise flicker while the camera moves. Returns the size of a texel.
float Steady(float& center, float& extent, int texels, float finest) {
    constexpr float margin = 3;  // in texels, for rounding and soft edges
    // Adds three texels on each side, then enforces the smallest texel. For an extent of 20 and
    // 1024 texels, the result is about 20.12.
    extent = std::max(extent * (1 + 2 * margin / float(texels)), finest * float(texels) / 2);
    // Rounds up to one of four sizes per doubling: 20.12 becomes 2^4.5, about 22.63, and stays
    // there until the view outgrows it. A texel is then about 0.044 m.
    extent = std::exp2(std::ceil(std::log2(extent) * 4) / 4);
    const float texel = extent * 2 / float(texels);
    // Moves the centre by at most half a texel, which the margin covers.
    center = std::round(center / texel) * texel;
    return texel;
}

}  // namespace

ShadowMap ShadowMap::Draw(const Camera& camera) {
    ShadowMap map;
    map.light_ = LightWithShadows(camera);
    if (!map.light_) return map;
    const QualityLevel& quality = Quality::current();
    map.range_ = std::min(quality.shadowDistance, camera.farPlane);
    map.isSoft_ = map.light_->shadows == LightShadows::Soft && quality.shadows > 1;

    const Matrix4 toLight = Matrix4::View(Vec3::zero, map.light_->transform().rotation());
    // All calls share this list, so it must be emptied first, and two calls must not overlap.
    static auto* casters = new DrawList;
    casters->Clear();
    Bounds area = ViewOf(camera, map.range_, toLight);
    RenderScene::current().Update();
    if (!RenderScene::current().CollectCasters(camera, map.light_->cullingMask, toLight, area, *casters)) return map;
    // Gives 512, 1024, 2048 or 4096 texels; settings outside 0 to 3 are clamped.
    const int side = 512 << std::clamp(quality.shadowResolution, 0, 3);
    const float finest = map.isSoft_ ? finestSoftTexel : finestTexel;
    map.texel_ = std::max(Steady(area.center.x, area.extents.x, side, finest),
                          Steady(area.center.y, area.extents.y, side, finest));
    map.texture = RenderTexture::Temporary(side, side, 0, PixelFormat::Depth);
    map.texture->SetFilter(TextureFilter::Bilinear);  // compares depths; see GlTexture::SetSampling
    casters->Sort();
    map.DrawCasters(toLight, area, *casters);
    return map;
}

void ShadowMap::DrawCasters(const Matrix4& view, const Bounds& area, const DrawList& casters) {
    const Vec3 low = area.min(), high = area.max();
    FrameConstants frame;
    frame.view = view;
    // The light looks along negative z, so the highest z is nearest to it. A box from z -80 to -10
    // gives planes at 10 and 80; an offset of 3 moves the near one to 7.
    frame.projection =
        Matrix4::Ortho(low.x, high.x, low.y, high.y, -high.z - Quality::current().shadowNearPlaneOffset, -low.z);
    frame.viewProjection = frame.projection * frame.view;
    fromWorld_ = FromClip() * frame.viewProjection;
    static auto* together = new DrawTogether;
    Painter& painter = Painter::current();
    painter.SetTarget(*texture);
    painter.SetFrame(frame);
    painter.SetReplacement(&BuiltInShaders::shadowCaster(), "RenderType");
    painter.Clear(nullptr, true);
    together->Draw(painter, casters.entries());
    // The painter is shared, so later draws would otherwise still use the caster shader.
    painter.SetReplacement(nullptr, {});
}

void ShadowMap::Describe(FrameConstants& frame, const Light::Chosen& lights) const {
    if (!texture) return;
    const auto* found = std::find(lights.begin(), lights.end(), light_);
    // The shader gets the light's position in the list, or -1 if the list lacks it.
    const float index = found == lights.end() ? -1 : float(found - lights.begin());
    frame.shadowMatrix = fromWorld_;
    // The soft radius is 2.5 texels in texture coordinates, about 0.0024 for a width of 1024; 0
    // means hard edges.
    frame.shadow = {index, isSoft_ ? 2.5f / float(texture->width()) : 0, texel_ * 2, range_};
}

}  // namespace engine
