// The stage of a character preview in a window, with its optional parts: a mirror that finds its camera by itself, a
// ring in the water below the character, and orbs that circle around it.
#include "client/actor/ActorTypes.h"
#include "client/assets/AssetTypes.h"
#include "client/common/CommonTypes.h"
#include "client/figures/FigureTypes.h"
#include "client/figures/stage/UIActorScene.h"
#include "client/figures/stage/templates/UIActorPlayerWaterStepControl.h"
#include "client/figures/stage/templates/UIActorStageMirrorPlane.h"
#include "client/figures/stage/templates/UIActorStageRotationRoot.h"
#include "client/render/terrain/TerrainTypes.h"
#include "engine/render/effects/LineRenderer.h"
#include "engine/ui/CanvasGroup.h"
#include "sample/scenes/Figure.h"

namespace sample {
namespace {

using namespace client;

// Builds a stage around one walking figure. The transform returned here is the root that holds the
// camera, and Pond, Ring and Orbs hang their own objects below it. The figure stays outside that
// root; the ring reads its transform every frame to turn with it. Build registers the client types
// first, then makes the set, the figure and the optional parts in that order.
Transform& Set(Camera& eye) {
    SceneObject& set = SceneObject::Create("Set");
    eye.transform().SetParent(&set.transform());
    auto& camera = eye.sceneObject().AddComponent<UIActorCamera>([&](UIActorCamera& made) { made.cam = &eye; });
    set.AddComponent<UIActorScene>([&](UIActorScene& made) { made.actorCamera = &camera; });
    return set.transform();
}

void Pond(Transform& set) {
    MeshRenderer& water = Put(Mesh::plane(), Paint("Scene/Pond", {0.25f, 0.45f, 0.55f, 0.85f}), {}, Vec3::one * 0.6f);
    water.transform().SetParent(&set);
    // This mode is static, so it applies to more than this pond.
    R4OGlassPlane::globalReflectionMode = PlaneReflectionMode::Texture;
    auto& mirror = water.sceneObject().AddComponent<MirrorReflection>([&](MirrorReflection& made) {
        // The reflection gets a camera object of its own below the set, so the viewer's camera
        // isn't moved for it.
        made.m_ReflectionCamera = &SceneObject::Create("Mirrored eye", &set).AddComponent<Camera>();
        made.m_GlassPlanes = {&water};
        made.reflectiveTextureScaleSize = 1;
        made.m_ClipPlaneOffset = 0.01f;
    });
    set.sceneObject().AddComponent<UIActorStageMirrorPlane>().m_TargetMirror = &mirror;
}

// A ring in the water around the feet. It turns with the figure; every three seconds it shrinks or grows, as it does
// when a window shows another character.
void Ring(Transform& set, Transform& figure) {
    // The ring lies 0.01 above the pond and the figure stands at 0.02, which keeps the flat
    // surfaces from coinciding.
    MeshRenderer& ring = Put(Mesh::plane(), Paint("Scene/WaterRing"), {0, 0.01f, 0}, Vec3::one * 0.2f);
    ring.transform().SetParent(&set);
    auto& step = ring.sceneObject().AddComponent<UIActorPlayerWaterStepControl>(
        [](auto& made) { made.m_DistortionScalePropName = "_Distortion"; });
    // Starting at -1 makes the first call count as a change: at time 0 `turn` is 0 and the ring is
    // scaled with true. At 3 seconds `turn` is 1 and it gets false, at 6 true again.
    EachFrame(ring.sceneObject(), [&step, &figure, before = -1](float time) mutable {
        step.UpdateRotation(figure);
        const int turn = int(time / 3);
        if (std::exchange(before, turn) != turn) step.ScaleDistortion(turn % 2 == 0);
    });
}

void Orbs(Transform& set) {
    auto& root = SceneObject::Create("Orbs", &set).AddComponent<UIActorStageRotationRoot>();
    root.transform().SetLocalPosition({0, 0.9f, 0});
    for (const Color& color : {Color{1, 0.75f, 0.3f, 1}, Color{0.5f, 0.85f, 1, 1}}) {
        // The list grows at the end of each pass, so the first orb gets height 0 and the second
        // 0.4.
        const float height = 0.4f * float(root.prefabs.size());
        SceneObject& orb =
            Put(Mesh::sphere(), Paint("Scene/Lit", color), {0, height, 0}, Vec3::one * 0.16f).sceneObject();
        // The orb serves as a template, so it is hidden itself.
        orb.SetActive(false);
        root.prefabs.emplace_back(&orb);
    }
    // Comes after the loop, when both templates are in the list.
    root.CreateRotObject(3, 1, 70);
    // The second argument alternates: 0, 1, 0 for the three groups.
    for (int group = 0; group < 3; ++group) root.VisibleObject(group, group % 2, false);
}

void Build() {
    RegisterCommonTypes();
    RegisterAssetTypes();
    RegisterActorTypes();
    RegisterFigureTypes();
    RegisterTerrainTypes();
    Transform& set = Set(Eye({0, 1.9f, -4.6f}, {0, 0.7f, 0}, 42));
    Sun({40, 25, 0});
    Figure hero = Figure::Make({0, 0.02f, 0});
    hero.KeepWalking();
    // Holds the object itself, as `hero` is a local that ends with Build. The yaw swings between
    // 130 and 230 degrees.
    EachFrame(*hero.object, [object = hero.object](float time) {
        object->transform().SetEulerAngles({0, 180 + 50 * std::sin(time * 0.8f), 0});
    });
    Pond(set);
    Ring(set, hero.object->transform());
    Orbs(set);
}

}  // namespace

void AddFigureSetScene() {
    SampleScenes::Add(
        "figures", "A figure on a set of its own: it stands on water that mirrors it, and orbs circle around", Build);
}

}  // namespace sample
