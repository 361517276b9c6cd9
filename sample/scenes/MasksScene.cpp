// All ways to hide a part of the user interface. Each panel in turn is hidden for a second and then restored.
#include "client/gui/GUITypes.h"
#include "client/gui/masks/CSGUIMaskManager.h"
#include "client/gui/masks/GUIMasks.h"
#include "sample/scenes/InterfaceEye.h"
#include "sample/scenes/Skin.h"

namespace sample {
namespace {

using namespace client;

Rect Place(int number) {
    return {18 + float(number % 4) * 234, 18 + float(number / 4) * 286, 222, 274};
}

void AddCoin(Transform& parent, const Rect& field) {
    Box(parent, {field.x + 41, field.y + 90, 140, 140}, Color::white, Skin::signs().GetSprite("coin"));
}

template <class Mask>
void MaskOn(SceneObject& object, int number) {
    object.AddComponent<Mask>([&](Mask& made) {
        made.windowType = 1 << number;
        if constexpr (std::is_same_v<Mask, GUIMaskByCanvasActive>) made.m_CanvasMode = CanvasMode::enable;
    });
}

// A coin on a canvas of its own, like a window.
template <class Mask>
void HideCanvas(Transform& panel, int number) {
    Canvas& canvas = SceneObject::Create("Canvas", &panel).AddComponent<Canvas>();
    canvas.sceneObject().SetLayer(interfaceLayer);
    canvas.rectTransform().Fill();
    canvas.sceneObject().AddComponent<GraphicRaycaster>();
    AddCoin(canvas.transform(), {});
    MaskOn<Mask>(canvas.sceneObject(), number);
}

// A ball that a camera of its own renders into the panel, wherever that lies on the screen.
template <class Mask>
void HideView(Transform& panel, int number) {
    const RectTransform& field = Box(panel, {14, 54, 194, 206}, Skin::slate).rectTransform();
    SceneObject& view = SceneObject::Create("View");
    view.transform().SetPosition({0, 0, -1.6f});
    Camera& camera = view.AddComponent<Camera>([](Camera& made) {
        made.depth = 60;
        made.clearFlags = CameraClearFlags::SolidColor;
        made.backgroundColor = Skin::slate;
    });
    const Camera& interface = *SceneObject::Find("UICamera")->GetComponent<Camera>();
    EachFrame(view, [&camera, &interface, &field](float) {
        const std::array<Vec3, 4> corners = field.worldCorners();
        const Vec2 low = interface.WorldToViewport(corners[0]).xy(), high = interface.WorldToViewport(corners[2]).xy();
        camera.viewport = Rect::MinMax(low.x, low.y, high.x, high.y);
    });
    MaskOn<Mask>(view, number);
}

// A whole screen, which is moved behind its camera.
void HideBehind(Transform&, int number) {
    SceneObject& layer = SceneObject::Create("Layer");
    Transform& screen = ScreenBefore(*SceneObject::Find("UICamera")->GetComponent<Camera>(), "Front");
    screen.SetParent(&layer.transform());
    screen.GetComponent<Canvas>()->SetSortingOrder(1);
    RectTransform& stage = SceneObject::Create("Stage", &screen).AddComponent<RectTransform>();
    stage.SetSizeDelta({960, 600});
    AddCoin(stage, Place(number));
    layer.AddComponent<GUIMaskByCanvasActive>([&](GUIMaskByCanvasActive& made) { made.windowType = 1 << number; });
}

struct Way {
    const char* title;
    void (*build)(Transform& panel, int number);
};
constexpr Way ways[] = {
    {"Its camera is off", HideView<GUIMaskByCamera>},  {"It sees nothing", HideView<GUIMaskByCameraLayer>},
    {"Canvas off", HideCanvas<GUIMaskByCanvasActive>}, {"Canvas behind", HideBehind},
    {"All to a layer", HideCanvas<GUIMaskByLayer>},    {"Canvas to a layer", HideCanvas<GUIMaskCanvas>},
    {"Scaled to nothing", HideCanvas<GUIMaskByScale>}, {"Object off", HideCanvas<GUIMaskGameObject>}};

void TakeTurns(SceneObject& stage) {
    auto& masks = stage.AddComponent<CSGUIMaskManager>();
    EachFrame(stage, [&masks, id = CSGUIMaskManager::NextId(), turn = 0](float time) mutable {
        if (time < float(turn + 1)) return;
        masks.UnMaskWindowWithId(id);
        masks.MaskWindowWithId(id, 1 << turn++ % int(std::size(ways)));
    });
}

void Build() {
    RegisterGUITypes();
    Eye({0, 3, -9}, {0, 1.2f, 0});
    Put(Mesh::sphere(), Paint("Unlit/Color", Skin::gold), {});
    Transform& screen = ScreenBefore(InterfaceEye());
    RectTransform& stage = Board(screen);
    for (int i = 0; i < int(std::size(ways)); ++i) ways[i].build(Panel(stage, Place(i), ways[i].title), i);
    TakeTurns(stage.sceneObject());
}

}  // namespace

void AddMasksScene() {
    SampleScenes::Add("masks", "Eight ways to hide a part of the interface, and to bring it back", Build);
}

}  // namespace sample
