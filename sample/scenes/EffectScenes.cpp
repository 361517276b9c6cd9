// Particles, trails and lines.
#include "engine/render/effects/LineRenderer.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/render/effects/TrailRenderer.h"
#include "sample/scenes/Kit.h"

namespace sample {
namespace {

Gradient Fading(const Color& from, const Color& to) {
    return {{{from, 0}, {to, 1}}, {{0, 0}, {1, 0.15f}, {0, 1}}};
}

ParticleSystem& Emitter(const Vec3& position, const char* shader, Texture& picture) {
    SceneObject& object = SceneObject::Create("Emitter");
    object.transform().SetPosition(position);
    object.transform().SetEulerAngles({-90, 0, 0});  // the particles fly upwards
    return object.AddComponent<ParticleSystem>(
        [&](ParticleSystem& system) { system.SetSharedMaterial(Paint(shader, Color::white, &picture).get()); });
}

}  // namespace

void AddEffectScenes() {
    SampleScenes::Add("particles", "A camp fire: flames that glow, sparks that fall, smoke from a sheet of pictures",
                      [] {
                          Eye({0, 1.6f, -5}, {0, 1.2f, 0}, 45);
                          Sun({30, -35, 0}, 0.25f);
                          Ground({0.3f, 0.33f, 0.3f, 1});
                          RenderSettings::active().ambientSkyColor =
                              RenderSettings::active().ambientEquatorColor = {0.2f, 0.23f, 0.32f, 1};
                          Strong<Material> wood = Paint("Scene/Lit", {0.4f, 0.27f, 0.18f, 1});
                          for (float turn : {20.0f, 80.0f, 140.0f})
                              Put(Mesh::capsule(), wood, {0, 0.12f, 0}, {0.16f, 0.5f, 0.16f}, {0, turn, 90});

                          ParticleSystem& smoke = Emitter({0, 0.9f, 0.1f}, "Effect/Particle", Puffs());
                          smoke.rateOverTime = 9;
                          smoke.startLifetime = {2.5f, 3.5f};
                          smoke.startSpeed = {0.6f, 0.9f};
                          smoke.startSize = {0.8f, 1.2f};
                          smoke.startRotation = {0, 360};
                          smoke.radius = 0.15f;
                          smoke.coneAngle = 8;
                          smoke.sheetColumns = smoke.sheetRows = 4;
                          smoke.sizeOverLifetime = AnimationCurve::Linear(0, 0.5f, 1, 1.8f);
                          smoke.colorOverLifetime = Fading({0.42f, 0.4f, 0.42f, 1}, {0.3f, 0.32f, 0.36f, 1});

                          ParticleSystem& flames = Emitter({0, 0.15f, 0}, "Effect/Glow", SoftDot());
                          flames.rateOverTime = 60;
                          flames.startLifetime = {0.5f, 0.9f};
                          flames.startSpeed = {0.9f, 1.6f};
                          flames.startSize = {0.35f, 0.6f};
                          flames.radius = 0.18f;
                          flames.coneAngle = 5;
                          flames.sizeOverLifetime = AnimationCurve::Linear(0, 1, 1, 0.2f);
                          flames.colorOverLifetime = Fading({1, 0.62f, 0.18f, 1}, {0.9f, 0.15f, 0.05f, 1});

                          ParticleSystem& sparks = Emitter({0, 0.3f, 0}, "Effect/Glow", SoftDot());
                          sparks.rateOverTime = 0;
                          sparks.duration = 1;
                          sparks.bursts = {{0, 12}, {0.4f, 8}};
                          sparks.startLifetime = {0.8f, 1.6f};
                          sparks.startSpeed = {1.8f, 3};
                          sparks.startSize = {0.03f, 0.06f};
                          sparks.gravity = 0.15f;
                          sparks.radius = 0.1f;
                          sparks.simulationSpace = ParticleSpace::World;
                          sparks.colorOverLifetime = Fading({1, 0.85f, 0.5f, 1}, {1, 0.4f, 0.1f, 1});
                      });

    SampleScenes::Add("trails", "Two stars that leave trails", [] {
        Eye({0, 2.5f, -6}, {0, 1.2f, 0});
        Sun({50, -35, 0}, 0.3f);
        Ground({0.2f, 0.22f, 0.3f, 1});
        for (int i = 0; i < 2; ++i) {
            const Color color = i ? Color{1, 0.55f, 0.2f, 1} : Color{0.3f, 0.7f, 1, 1};
            MeshRenderer& star = Put(Mesh::sphere(), Paint("Color", color), {}, Vec3::one * 0.15f);
            star.sceneObject().AddComponent<TrailRenderer>([&](TrailRenderer& trail) {
                trail.SetSharedMaterial(Paint("Effect/Glow").get());
                trail.time = 1.2f;
                trail.startWidth = 0.22f;
                trail.endWidth = 0;
                trail.colors = {{{color, 0}, {color, 1}}, {{0.9f, 0}, {0, 1}}};
            });
            EachFrame(star.sceneObject(), [object = Ref<SceneObject>(&star.sceneObject()), i](float time) {
                const float turn = time * 2.6f + float(i) * kPi;
                object->transform().SetPosition(
                    {std::cos(turn) * 2, 1.3f + 0.7f * std::sin(turn * 2), std::sin(turn) * 1.2f});
            });
        }
    });

    SampleScenes::Add("lines", "A closed line, one that narrows, and a beam between two posts", [] {
        Eye({0, 3, -6}, {0, 0.8f, 0});
        Sun();
        Ground();
        auto line = [](const Color& color, std::vector<Vec3> points) -> LineRenderer& {
            LineRenderer& line = SceneObject::Create("Line").AddComponent<LineRenderer>();
            line.SetSharedMaterial(Paint("Effect/Particle", color).get());
            line.SetPositions(std::move(points));
            return line;
        };
        std::vector<Vec3> circle, wave;
        for (int i = 0; i < 40; ++i)
            circle.push_back({std::cos(float(i) * kPi / 20) * 1.6f, 0.03f, std::sin(float(i) * kPi / 20) * 1.6f});
        for (int i = 0; i < 40; ++i) wave.push_back({float(i) * 0.1f - 2, 1.9f + std::sin(float(i) * 0.4f) * 0.25f, 0});
        LineRenderer& ring = line({1, 0.85f, 0.2f, 1}, circle);
        ring.loop = true;
        ring.startWidth = ring.endWidth = 0.12f;
        line({0.9f, 0.25f, 0.3f, 1}, wave).startWidth = 0.25f;

        BoltRenderer& beam = SceneObject::Create("Beam").AddComponent<BoltRenderer>();
        beam.SetSharedMaterial(Paint("Effect/Glow", {0.5f, 0.8f, 1, 1}).get());
        beam.startWidth = beam.endWidth = 0.1f;
        beam.startObject =
            &Put(Mesh::sphere(), Paint("Scene/Lit", {0.3f, 0.35f, 0.5f, 1}), {-1, 0.9f, 0}, Vec3::one * 0.3f)
                 .transform();
        beam.endObject =
            &Put(Mesh::sphere(), Paint("Scene/Lit", {0.3f, 0.35f, 0.5f, 1}), {1, 0.9f, 0}, Vec3::one * 0.3f)
                 .transform();
    });
}

}  // namespace sample
