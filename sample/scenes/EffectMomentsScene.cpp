// Effect components beyond particles: models that swell, are pulled towards a point and dissolve upwards; and, one
// after the other, a picture that shakes, glows, blurs, splits its colours and flashes.
#include "client/effects/EffectTypes.h"
#include "client/effects/addons/EM_Look.h"
#include "client/effects/addons/EM_ShakeCamera.h"
#include "client/effects/addons/HeightDissolve.h"
#include "client/effects/addons/PostEffectAnimator.h"
#include "client/frame/GameFrame.h"
#include "client/scene/camera/MapCameraRoot.h"
#include "engine/ui/text/TextMeshRenderer.h"
#include "sample/scenes/Figure.h"

namespace sample {
namespace {

using namespace client;

const Color sky{0.4f, 0.65f, 0.9f, 1};
// Also the duration of both shakes and the period of the animated factor, so a change here keeps
// them all in step. It is used as a divisor and must not be 0.
constexpr float moment = 2;  // seconds for which each effect on the picture is shown

// ---- effects on models

void Swell(const Vec3& place) {
    MeshRenderer& ball = Put(Mesh::sphere(), Paint("Effect/Drawn", sky), place, Vec3::one * 0.7f);
    EM_ScaleByNormal& swelling = ball.sceneObject().AddComponent<EM_ScaleByNormal>();
    swelling.localMode = true;
    // The value runs between 0 and 0.24 and never turns negative, so the ball swells and returns
    // to its own size but does not shrink below it.
    EachFrame(ball.sceneObject(),
              [&swelling](float time) { swelling.m_ScaleByNormal = 0.12f * (1 + std::sin(time * 3)); });
    Sign("swells", place - Vec3{0, 0.75f, 0}, 0.16f);
}

void DrawAway(const Vec3& place) {
    const Strong<Material> glass = Paint("Effect/Drawn", {0.95f, 0.7f, 0.3f, 1});
    // Builds a cube of 3 x 3 x 3 small ones around the place, all with one material. The digits of
    // i in base 3 give the cell: 14 becomes (2, 1, 1), less one (1, 0, 0), which is 0.28 to the
    // right of the middle. Cubes of 0.2 leave gaps of 0.08.
    for (int i = 0; i < 27; ++i)
        Put(Mesh::cube(), glass, place + (Vec3{float(i % 3), float(i / 3 % 3), float(i / 9)} - Vec3::one) * 0.28f,
            Vec3::one * 0.2f);
    SceneObject& centre = SceneObject::Create("Centre");
    EM_Attract& drawing = centre.AddComponent<EM_Attract>();
    // Moves the point from side to side above and in front of the cubes, while its range swings
    // between 0 and 1.2. At 0 the pull has no reach, so the cubes can be seen in their own places.
    EachFrame(centre, [&drawing, place](float time) {
        drawing.transform().SetPosition(place + Vec3{0.4f * std::sin(time), 0.5f, -0.3f});
        drawing.m_Attract_Range = 0.6f * (1 + std::sin(time * 2));
    });
    Sign("drawn to a point", place - Vec3{0, 0.75f, 0}, 0.16f);
}

void ComeAndGo(const Vec3& place) {
    MeshRenderer& ball = Put(Mesh::sphere(), Paint("Scene/Lit", sky), place, Vec3::one * 0.7f);
    std::vector<EM_MaterialSwitcher::MaterialGroup> steps;
    // One material for each stage, since the component chooses between finished materials. The
    // first stage, at 0, is the whole ball; the last still leaves a part of it.
    for (const float gone : {0.0f, 0.3f, 0.45f, 0.6f, 0.75f}) {
        const Strong<Material> step = Paint("Custom/Character/CH_Dissolve", sky);
        step->SetTexture("_NoiseTex", &Noise());
        step->SetFloat("_DissolvePercent", gone);
        steps.push_back({{step}});
    }
    EM_DissolveInout& dissolving = ball.sceneObject().AddComponent<EM_DissolveInout>([&](EM_DissolveInout& made) {
        made.m_TargetRenderer = &ball;
        made.m_MaterialGroup = steps;
    });
    // Runs from 0 to 4.9 and back. It stays below 5, the number of groups, so its whole part is a
    // valid index from 0 to 4. Whoever adds a stage above must raise the factor 2.45 to reach it.
    EachFrame(ball.sceneObject(),
              [&dissolving](float time) { dissolving.m_MaterialSelectValue = 2.45f * (1 - std::cos(time * 2)); });
    Sign("dissolves and returns", place - Vec3{0, 0.75f, 0}, 0.16f);
}

// The least an addon needs to be enabled on a single renderer. It reports no hard points and
// leaves the caller's pointer untouched in that case.
struct OneBody : IAddonEnableData {
    explicit OneBody(Renderer& body) : body(&body) {}
    Ref<Renderer> body;
    bool GetHardPoint(const std::string&, Transform*&, bool, bool) override { return false; }
    Renderer* targetMainRenderer() const override { return body.get(); }
};

// Dissolves a figure from the ground up, with sparks at the edge.
void Rise(const Vec3& place) {
    const Figure figure = Figure::Make(place);
    figure.object->transform().SetEulerAngles({0, 180, 0});
    SceneObject& effect = SceneObject::Create("Rising");
    // The middle of the figure's height: with a box of 1.8, the sparks fill the space from the
    // place itself up to 1.8 above it, just in front of the body.
    effect.transform().SetPosition(place + Vec3{0, 0.9f, -0.1f});
    // Comes first among the components, because both that follow point at this particle system.
    ParticleSystem& sparks = effect.AddComponent<ParticleSystem>([](ParticleSystem& made) {
        made.SetSharedMaterial(Paint("Effect/Glow", {1, 0.7f, 0.3f, 1}, &SoftDot()).get());
        made.shape = EmitterShape::Box;
        made.boxSize = {0.8f, 1.8f, 0.05f};
        made.rateOverTime = 90;
        made.startSpeed = 0.3f;
        made.startSize = 0.05f;
        made.startLifetime = 0.8f;
        made.gravity = -0.1f;
    });
    effect.AddComponent<EM_GenerateParticleSystemSkinMeshShapeWorldClipTexture>([&](auto& mask) {
        mask.m_ParticleSystem = {&sparks};
        mask.m_SkinMeshRenderer = figure.body;
        // The same height as the emitter's box; the two have to be changed together.
        mask.m_WorldHeight = 1.8f;
    });
    const Strong<Material> rim = Paint("Effect/Rising", {1, 0.6f, 0.2f, 1});
    rim->SetTexture("_ClipHeightTex", &Noise());
    auto& rising = effect.AddComponent<EM_HeightDissolveController>([&](EM_HeightDissolveController& made) {
        made.m_DissolveMaterial = rim;
        made.m_TargetParticleSystem = &sparks;
        made.m_ParticleSystemClipValueCurve = AnimationCurve::Linear(0, 0, 1, 1);
        made.m_PropertyName = "_ClipHeight";
    });
    // Enabled only after the initialiser has set material, particle system and property. The
    // figure is passed in here, as the effect's object is not part of the figure's tree.
    rising.EnableAddon(std::make_shared<OneBody>(*figure.body));
    // Starts at 0, reaches 1 after pi seconds and returns, so the figure vanishes and comes back
    // without a jump.
    EachFrame(effect, [&rising](float time) { rising.m_NormalizeTime = 0.5f - 0.5f * std::cos(time); });
    Sign("vanishes upwards", place + Vec3{0, 1.9f, 0}, 0.16f);
}

// Adds a moving ball whose colour depends on its position on the screen.
void Tell(const Vec3& place) {
    // The same material is on the ball and is the component's target, so what the component writes
    // to "_Color" shows on the ball.
    const Strong<Material> color = Paint("Color");
    MeshRenderer& ball = Put(Mesh::sphere(), color, place, Vec3::one * 0.4f);
    ball.sceneObject().AddComponent<EM_WorldPositionToScreenUV>([&](EM_WorldPositionToScreenUV& made) {
        made.m_TargetMaterial = color;
        made.m_UPropertyName = "_Color";
        made.m_ProprtyType = EM_WorldPositionToScreenUV::ProprtyType::Vector4;
    });
    EachFrame(ball.sceneObject(), [&ball, place](float time) {
        ball.transform().SetPosition(place + Vec3{3.6f * std::sin(time * 0.8f), 0, 0});
    });
}

// ---- effects on the whole picture

struct Moment {
    const char* name;
    Component* shows;  // enabled while the effect is shown
};

// Blur, Part and Flash each add a PostEffectAnimator of their own to the one owner, with a single
// effect switched on in each. Enabling one of these components therefore shows just that effect.
Moment Blur(SceneObject& owner) {
    return {"blurs from its middle", &owner.AddComponent<PostEffectAnimator>([](PostEffectAnimator& made) {
                made.RadialBlur_Enabled = true;
                made.RadialBlur_Strength = 0.3f;
                made.RadialBlur_Samples = 10;
            })};
}
Moment Part(SceneObject& owner) {
    return {"parts its colours", &owner.AddComponent<PostEffectAnimator>([](PostEffectAnimator& made) {
                made.Chromatic_Enabled = true;
                made.Chromatic_Factor = 1;
            })};
}
Moment Flash(SceneObject& owner) {
    return {"flashes in two colours", &owner.AddComponent<PostEffectAnimator>([](PostEffectAnimator& made) {
                made.FlashColor_Enabled = true;
                made.Flash_Factor = 1;
                made.Flash_Edge_Factor = 0.5f;
                made.Flash_Edge_Soft = 0.05f;
                made.Flash_Color1 = {0.1f, 0.05f, 0.2f, 1};
                made.Flash_Color2 = {1, 0.9f, 0.7f, 1};
            })};
}
Moment Shake(SceneObject& owner) {
    return {"shakes at its edges", &owner.AddComponent<EM_ShakeCamera>([](EM_ShakeCamera& made) {
                made.StartTime = 0;
                made.shakeTime = moment;
                made.shakeRange = 25;
                // Meant to go on for as long as the component is enabled; the turn ends when
                // Build's callback disables it.
                made.shakeOnce = false;
            })};
}
Moment ShakeEye(SceneObject& owner) {
    return {"shakes with the camera", &owner.AddComponent<EM_ShakeCameraDOTween>([](EM_ShakeCameraDOTween& made) {
                made.duration = moment;
                made.strength = 0.2f;
            })};
}
// Needs two places: the layer on the camera, and on the owner a global volume with a profile of
// its own, so that the bloom changes no shared asset.
Moment Glow(SceneObject& owner, Camera& eye) {
    eye.sceneObject().AddComponent<PostProcessLayer>();
    PostProcessVolume& volume = owner.AddComponent<PostProcessVolume>([](PostProcessVolume& made) {
        made.isGlobal = true;
        made.profile = MakeAsset<PostProcessProfile>();
        made.profile->bloom = {.enabled = {true}, .threshold = {0.6f}};
    });
    auto& animated = owner.AddComponent<EM_PostEffect>([&](EM_PostEffect& made) {
        made.m_PostProcessVolume = &volume;
        made.m_BloomIsAnimated = true;
    });
    // Keeps the intensity between 0 and 2. This goes on while other effects are shown, but then
    // the volume is disabled, and it is the volume that is returned as the switch.
    EachFrame(owner, [&animated](float time) { animated.m_BloomIntensity = 1 + std::sin(time * 3); });
    return {"glows", &volume};
}

void Build() {
    RegisterEffectTypes();
    Camera& eye = Eye({0, 2, -8}, {0, 1.3f, 0}, 38);
    Sun({40, -25, 0});
    Ground();
    // The camera root is set up and made the main one before the components that work on the map
    // camera are added further down.
    auto& root = SceneObject::Create("Map camera").AddComponent<MapCameraRoot>();
    root.ChildCamera = &eye;
    GameFrame::SetMainMapCameraRoot(&root);
    // The camera holds the material for the effects on the picture, while the animators on the
    // owner hold only their values.
    eye.sceneObject().AddComponent<PostEffectAnimatorCameraScript>(
        [](auto& made) { made.m_TargetMaterial = MakeAsset<Material>(Shader::Find("ImageEffect/EffectMoment")); });

    Swell({-3, 1, 0});
    DrawAway({-1, 1, 0});
    ComeAndGo({1, 1, 0});
    Rise({3, 0.1f, 0});
    Tell({0, 2.6f, 0});

    // Keeps the title in front of the camera, however much the camera shakes.
    SceneObject& front = SceneObject::Create("Before the eye");
    front.AddComponent<EM_AttachNodeToMapCamera>();
    // The position is meant relative to the eye: 4 in front and 1.05 below. Placement::Local keeps
    // these numbers as local ones when the parent is set.
    TextMeshRenderer& title = Sign("", {0, -1.05f, 4}, 0.18f);
    title.transform().SetParent(&front.transform(), Placement::Local);

    SceneObject& owner = SceneObject::Create("Moments");
    // The order here is the order of the show. Six effects of two seconds make a round of twelve.
    const std::vector<Moment> moments{Blur(owner),  Part(owner),     Flash(owner),
                                      Shake(owner), ShakeEye(owner), Glow(owner, eye)};
    // All start switched off, so that the callback below alone decides which one is on.
    for (const Moment& each : moments) each.shows->SetEnabled(false);
    // The list is copied into the callback, since the local one ends with Build. The title is an
    // object of the scene and can be captured by reference.
    EachFrame(owner, [moments, &title, before = -1](float time) mutable {
        // At 5 seconds this gives int(2.5) = 2, the flash; at 13 seconds 6 % 6 = 0, the blur
        // again.
        const int now = int(time / moment) % int(moments.size());
        const Moment& shown = moments[size_t(now)];
        // Comes before the early return, as the factor changes in each frame. It rises from 0 to 1
        // in the middle of the moment and falls back, so an effect neither starts nor ends
        // abruptly. The shakes and the glow are other types and are passed over.
        if (auto* animator = dynamic_cast<PostEffectAnimator*>(shown.shows))
            animator->Factor = std::sin(kPi * std::fmod(time, moment) / moment);
        if (before == now) return;
        // On the first call before is -1 and there is nothing to switch off. Later the old effect
        // goes off before the new one comes on, so two are never enabled together.
        if (before >= 0) moments[size_t(before)].shows->SetEnabled(false);
        before = now;
        shown.shows->SetEnabled(true);
        title.SetText(fmt::format("the picture {}", shown.name));
    });
}

}  // namespace

void AddEffectMomentsScene() {
    SampleScenes::Add(
        "effect_moments",
        "Bodies that swell, are drawn away and vanish upwards; the whole picture shakes, blurs and flashes", Build);
}

}  // namespace sample
