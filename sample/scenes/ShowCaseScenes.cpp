// 3D models in windows: each window has a small stage of its own, far below the world.
#include "client/actor/ActorTypes.h"
#include "client/assets/AssetTypes.h"
#include "client/assets/pools/RendererGroup.h"
#include "client/common/CommonTypes.h"
#include "client/figures/FigureTypes.h"
#include "client/figures/showcase/CSGUI3DCircularDisplayStandUIComponent.h"
#include "client/figures/showcase/CSGUI3DShowCaseManager.h"
#include "engine/core/Naming.h"
#include "sample/scenes/Figure.h"
#include "sample/scenes/Skin.h"

namespace sample {
namespace {

using namespace client;

// Returns the middle of a screen that a camera renders, so that later cameras can draw models over its windows.
Transform& WindowLayer() {
    // The types are registered before the first of their components is added further down.
    RegisterCommonTypes();
    RegisterAssetTypes();
    RegisterActorTypes();
    RegisterFigureTypes();
    Eye({0, 1, -6}, {0, 1, 0});
    Sun({35, 20, 0}, 1);
    // Made here so that it is there before ShowCase adds its first show case.
    SceneObject::Create("Show cases").AddComponent<CSGUI3DShowCaseManager>();
    Camera& eye = SceneObject::Create("Windows").AddComponent<Camera>([](Camera& made) {
        // Clears the depth and not the colours, so the world stays visible behind the windows.
        // Depth 1 puts this camera before those of ShowCase, which have 2 and draw the models over
        // the windows.
        made.clearFlags = CameraClearFlags::Depth;
        made.depth = 1;
    });
    // Screen adds a Canvas to the object it returns, so the component is there to be dereferenced.
    auto& canvas = *Screen().GetComponent<Canvas>();
    canvas.SetCamera(&eye);
    canvas.SetKind(CanvasKind::Camera);
    RectTransform& middle = RectTransform::Of(SceneObject::Create("Middle", &canvas.transform()));
    // Panels in both scenes are laid out within this fixed 960 by 600.
    middle.SetSizeDelta({960, 600});
    return middle;
}

// Makes an object with a camera of its own and takes the given stands below it, so that stands and
// camera share one space. BuildCarousel passes no stands and lets the carousel set their number.
CSGUI3DShowCase& ShowCase(std::vector<Ref<CSGUI3DDisplayStand>> stands = {}) {
    SceneObject& object = SceneObject::Create("Show case");
    Camera& camera = SceneObject::Create("Camera", &object.transform()).AddComponent<Camera>([](Camera& made) {
        made.clearFlags = CameraClearFlags::Depth;
        made.fieldOfView = 30;
        made.depth = 2;
    });
    // Has to come before the component is added, because the function below moves the vector away.
    for (const auto& each : stands) each->transform().SetParent(&object.transform());
    return object.AddComponent<CSGUI3DShowCase>([&](CSGUI3DShowCase& made) {
        made.m_gui3DCamera = &camera;
        made.m_displayStand = std::move(stands);
    });
}

// The model joins the stand first, then its renderers are collected, and last the stand is applied
// to it. A model that already has the renderer group keeps it.
void Stand(CSGUI3DDisplayStand& stand, SceneObject& model) {
    model.transform().SetParent(&stand.transform(), Placement::Local);
    model.GetOrAddComponent<RendererGroupBehaviour>().CacheRenderers();
    stand.Apply(model);
}

// Only four windows can show their models at a time, so the fifth stays empty.
void BuildShowCases() {
    Transform& screen = WindowLayer();
    constexpr std::array colors{Skin::rose, Skin::jade, Skin::gold, Figure::tunic, Skin::mist};
    for (size_t i = 0; i < colors.size(); ++i) {
        // Five windows of 164 with gaps of 20: the last starts at 30 + 4 * 184 = 766 and ends at
        // 930, which leaves 30 on the right as on the left.
        const float x = 30 + 184 * float(i);
        Transform& panel = Panel(screen, {x, 130, 164, 320}, fmt::format("Window {}", i + 1));
        if (i == 4) Words(panel, {10, 140, 144, 40}, "four at a time", 15, Skin::mist, TextAnchor::MiddleCenter);
        UIImage& floor = Box(panel, {12, 282, 140, 16}, Skin::slate, &Skin::disc());
        auto& stand = SceneObject::Create("Stand").AddComponent<CSGUI3DDisplayStand>();
        stand.distanceZ = 9;
        stand.snapToTargetPerFrame = true;
        CSGUI3DShowCase& showcase = ShowCase({&stand});
        RectTransform& place = RectTransform::Of(SceneObject::Create("Place", &floor.transform()));
        place.SetAnchoredPosition({});
        // Index 0 is the one stand in the list given to ShowCase. It is tied to a mark on the
        // window's floor, so the 3D model goes where the 2D disc is.
        showcase.SetDisplayStand(0, &place, 0);
        Figure hero = Figure::Make({}, Paint("Custom/Character/CH_Body", Lerp(colors[i], Color::white, 0.6f)));
        Stand(stand, *hero.object);
        hero.KeepWalking(float(i));
        // The figure is captured by value, as the local one ends with this pass of the loop.
        // Neighbours start 60 degrees apart, and at 40 degrees a second a full turn takes 9
        // seconds.
        EachFrame(*hero.object, [hero, i](float time) {
            hero.object->transform().SetLocalEulerAngles({0, time * 40 + float(i) * 60, 0});
        });
    }
}

using Carousel = CSGUI3DCircularDisplayStandUIComponent;

// Runs once, from the first frame of the panel. The number of stands has to be set first, since
// the loop dereferences the stand of each index.
void Fill(Carousel& carousel) {
    constexpr std::array colors{Skin::rose, Skin::jade, Skin::gold, Figure::tunic, Skin::mist};
    carousel.Set3DDisplayStandNum(int(colors.size()));
    for (size_t i = 0; i < colors.size(); ++i) {
        Figure hero = Figure::Make({}, Paint("Custom/Character/CH_Body", Lerp(colors[i], Color::white, 0.6f)));
        Stand(*carousel.stand(int(i)), *hero.object);
        hero.KeepWalking(float(i));
        // The position within the parent points from the ring's centre to the stand, so a figure
        // turned along it looks outwards. This needs a radius above zero, or there would be no
        // direction to look in.
        const Vec3 outward = carousel.stand(int(i))->transform().localPosition();
        hero.object->transform().SetLocalRotation(Quat::LookRotation(outward));
    }
    carousel.MoveToFrontByIndex(0, true);
    carousel.StartAutoRotate(1, false);
}

void BuildCarousel() {
    Transform& screen = WindowLayer();
    Transform& panel = Panel(screen, {130, 60, 700, 460}, "Carousel  转台");
    Text& told = Words(panel, {0, 410, 700, 30}, "", 18, Skin::gold, TextAnchor::MiddleCenter);
    CSGUI3DShowCase& showcase = ShowCase();
    SceneObject& centre = SceneObject::Create("Centre", &showcase.transform());
    // The camera of the show case stays at its origin, so the ring's centre is 13 in front of it
    // and a little below. The viewer gets the same height, so the line between the two is level.
    centre.transform().SetLocalPosition({0, -1.2f, 13});
    Transform& viewer = SceneObject::Create("Viewer", &showcase.transform()).transform();
    viewer.SetLocalPosition({0, -1.2f, 0});
    // The stand that serves as the template for the carousel's others.
    SceneObject& first = SceneObject::Create("DisplayStand_0", &centre.transform());
    first.AddComponent<CSGUI3DDisplayStand>();
    Carousel& carousel = panel.sceneObject().AddComponent<Carousel>([&](Carousel& made) {
        made.m_showcase = &showcase;
        made.displayCenterTransform = &centre.transform();
        made.lookAtTransform = &viewer;
        made.displayStandTemplate = first.GetComponent<CSGUI3DDisplayStand>();
        made.curve = AnimationCurve::EaseInOut(0, 0, 1, 1);
        made.radius = 2.6f;
    });
    // The callback counts from 0 and the text from 1.
    carousel.m_MoveCompleteCallback = {[&told](int index) { told.SetText(fmt::format("number {}", index + 1)); }};
    EachFrame(panel.sceneObject(), [&carousel, isFilled = false](float) mutable {
        // std::exchange returns the old value, false on the first call and true afterwards, so
        // Fill runs a single time.
        if (!std::exchange(isFilled, true)) Fill(carousel);
    });
}

}  // namespace

void AddShowCaseScenes() {
    SampleScenes::Add("showcases",
                      "Five windows with a character preview each, of which only four can be shown at once",
                      BuildShowCases);
    SampleScenes::Add("carousel", "Figures on a carousel that turns by itself", BuildCarousel);
}

}  // namespace sample
