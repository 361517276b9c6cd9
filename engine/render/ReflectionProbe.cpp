#include "engine/render/ReflectionProbe.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Transform.h"
#include "engine/render/Render.h"

namespace engine {
namespace {

// Forward and up directions of the six sides. They are drawn into one texture with three columns and two rows.
const std::array<std::pair<Vec3, Vec3>, 6> sides{{{Vec3::right, Vec3::up},
                                                  {Vec3::left, Vec3::up},
                                                  {Vec3::up, Vec3::back},
                                                  {Vec3::down, Vec3::forward},
                                                  {Vec3::forward, Vec3::up},
                                                  {Vec3::back, Vec3::up}}};

const char* const unroll = R"glsl(
#pragma shader Image/Panorama
#pragma property texture _MainTex
#pragma vertex screen
#pragma fragment
const vec3 ways[6] = vec3[6](vec3(1, 0, 0), vec3(-1, 0, 0), vec3(0, 1, 0), vec3(0, -1, 0), vec3(0, 0, 1), vec3(0, 0, -1));
const vec3 ups[6] = vec3[6](vec3(0, 1, 0), vec3(0, 1, 0), vec3(0, 0, -1), vec3(0, 0, 1), vec3(0, 1, 0), vec3(0, 1, 0));
void main() {
    vec2 turn = (vUv - 0.5) * vec2(6.2831853, 3.1415927);
    vec3 way = vec3(sin(turn.x) * cos(turn.y), sin(turn.y), cos(turn.x) * cos(turn.y));
    int side = 0;
    for (int i = 1; i < 6; ++i) if (dot(way, ways[i]) > dot(way, ways[side])) side = i;
    vec2 at = vec2(dot(way, cross(ups[side], ways[side])), dot(way, ups[side])) / dot(way, ways[side]) * 0.5 + 0.5;
    vec2 size = vec2(textureSize(_MainTex, 0)) / vec2(3, 2), half_ = 0.5 / size;
    fragColor = texture(_MainTex, (clamp(at, half_, 1.0 - half_) + vec2(side % 3, side / 3)) / vec2(3, 2));
}
)glsl";

}  // namespace

int ReflectionProbe::RenderProbe() {
    return ++asked_;
}

void ReflectionProbe::Update() {
    // A phone may discard all textures while the game is in the background. In that case, the panorama is rendered
    // again.
    if (std::exchange(drawnFor_, Device::generation()) != Device::generation() && asked_ > 0) {
        nextSide_ = 0;
        ++asked_;
    }
    if (finished_ == asked_) return;
    if (nextSide_ == 0) begun_ = asked_;  // requests that arrive later get the next panorama
    RenderSide(nextSide_++);
    if (nextSide_ < int(sides.size())) return;
    nextSide_ = 0;
    Unroll();
    finished_ = begun_;
}

void ReflectionProbe::RenderSide(int side) {
    const int size = std::clamp(resolution, 16, 1024);
    if (!sides_) sides_ = MakeAsset<RenderTexture>(size * 3, size * 2, 24);
    if (!eye_) {
        eye_ = &SceneObject::Create("probe's eye", &transform()).AddComponent<Camera>();
        eye_->SetEnabled(false);
    }
    Camera& eye = *eye_;
    eye.fieldOfView = 90;
    eye.SetAspect(1);
    eye.nearPlane = nearPlane;
    eye.farPlane = farPlane;
    eye.cullingMask = cullingMask;
    eye.clearFlags = clearFlags;
    eye.backgroundColor = backgroundColor;
    eye.viewport = {float(side % 3) / 3, float(side / 3) / 2, 1 / 3.0f, 0.5f};
    eye.SetTargetTexture(sides_.get());
    eye.transform().SetPosition(transform().position());
    eye.transform().SetRotation(Quat::LookRotation(sides[size_t(side)].first, sides[size_t(side)].second));
    eye.Render();
}

void ReflectionProbe::Unroll() {
    static const Strong<Material> material = MakeAsset<Material>(Shader::From(unroll, "panorama").get());
    const int height = sides_->height() / 2;
    if (!panorama_) panorama_ = MakeAsset<RenderTexture>(height * 2, height);
    panorama_->Resize(height * 2, height);
    Render::Blit(*sides_, *panorama_, material.get());
    sides_ = nullptr;
}

}  // namespace engine
