// A phone with a display cutout that is turned over every few seconds: the window keeps clear of the cutout and uses
// the layout for the device's resolution.
#include "client/frame/MsgDispatcher.h"
#include "client/gui/GUITypes.h"
#include "client/gui/screen/CSGUIDeviceAutoFit.h"
#include "client/gui/screen/SafeAreaAdapter.h"
#include "client/gui/screen/UIAdaption.h"
#include "client/ui/UITypes.h"
#include "sample/scenes/Skin.h"

namespace sample {
namespace {

using namespace client;

// Restores the program-wide device settings when the scene ends.
class HeldPhone : public Component {
public:
    // Writes both settings back as they were when this component was constructed, so the next
    // scene starts from the values that held before this one.
    void OnDestroy() override {
        DeviceInfo::orientation = before_;
        SafeAreaAdapter::SetCutoutSize(cutout_);
    }
    BOOST_DESCRIBE_CLASS(HeldPhone, (Component), (), (), ())

private:
    // Both values are read while the component is constructed. HeldPhone therefore has to be added
    // before anything in the scene changes the orientation or the cutout size; added later, it
    // would save and restore the scene's own values.
    ScreenOrientation before_ = DeviceInfo::orientation;
    int cutout_ = SafeAreaAdapter::CutoutSize;
};

// The keys must match the strings used in Build: "bag" for the window, "long" for the resolution
// and "Title" for the child's name. The window grows from 600 x 200 to the glass's full 700 x 330,
// and the title's x goes from 18 to 250.
constexpr const char* layouts = R"({"bag": {"resolutions": {"long": {
    "resolutionInfo": {"anchorMin": {"x": 0.5, "y": 0.5}, "anchorMax": {"x": 0.5, "y": 0.5}, "pivot": {"x": 0.5, "y": 0.5},
                       "sizeDelta": {"x": 700, "y": 330}, "localScale": {"x": 1, "y": 1, "z": 1}},
    "childsResolution": {"Title": {"anchorMin": {"x": 0, "y": 1}, "anchorMax": {"x": 0, "y": 1}, "pivot": {"x": 0, "y": 1},
                       "anchoredPosition": {"x": 250, "y": -16}, "sizeDelta": {"x": 240, "y": 30},
                       "localScale": {"x": 1, "y": 1, "z": 1}}}}}}})";

void Build() {
    RegisterGUITypes();
    RegisterUITypes();
    Register<HeldPhone>("sample.HeldPhone");
    Eye({0, 3, -9}, {0, 1.2f, 0});
    SceneObject::Create("Phone").AddComponent<HeldPhone>();
    constexpr int cutout = 44;
    SafeAreaAdapter::SetCutoutSize(cutout);

    Transform& screen = Screen();
    Box(screen, {}, {0.2f, 0.26f, 0.36f, 1}, nullptr).rectTransform().Fill();
    Transform& phone = Box(screen, {110, 120, 740, 370}, Color::black).transform();
    Transform& glass = Box(phone, {20, 20, 700, 330}, {0.3f, 0.42f, 0.4f, 1}, nullptr).transform();

    UIImage& window = Box(glass, {0, 0, 600, 200}, Skin::ink);
    window.SetName("Window");
    Words(window.transform(), {18, 16, 240, 30}, "背包 Bag", 20, Skin::gold).SetName("Title");
    // Three rows of eight, 62 apart. Place 13 is in column 5 of row 1, at x = 20 + 310 = 330 and y
    // = 66 + 62 = 128.
    for (int i = 0; i < 24; ++i) {
        UIImage& place =
            Box(window.transform(), {20.0f + 62 * float(i % 8), 66 + 62 * float(i / 8), 54, 54}, Skin::slate);
        // The anchor lies at 2 % of the window's width, 14 units in at a width of 700, so the
        // places move a little when the width changes.
        place.rectTransform().SetAnchors({0.02f, 1}, {0.02f, 1});
        // Fills three places of every five: 0, 1 and 2 get a sign, 3 and 4 stay empty, 5 is filled
        // again.
        if (i % 5 < 3) Box(place.transform(), {9, 9, 36, 36}, Color::white, Skin::signs().GetSprite(i % 3));
    }
    UIImage& exit = Box(window.transform(), {}, Skin::rose, &Skin::disc());
    // With anchors and pivot all in the upper right corner, the button stays 12 units inside that
    // corner whatever size the layout gives the window.
    exit.rectTransform().SetAnchors(Vec2::one, Vec2::one);
    exit.rectTransform().SetPivot(Vec2::one);
    exit.rectTransform().SetSizeDelta({34, 34});
    exit.rectTransform().SetAnchoredPosition({-12, -12});
    // The resolution's name and the layouts are handed over first, since ApplyResolution gets only
    // the window's key and object. The title must have its name by then.
    CSGUIDeviceAutoFit::SetCurrentResolution("long");
    CSGUIDeviceAutoFit::OnAssetLoadFinish(layouts);
    CSGUIDeviceAutoFit::ApplyResolution("bag", &window.sceneObject());

    // The strip beside the cutout, from which the window keeps clear, and the cutout itself.
    UIImage& strip = Box(glass, {0, 0, cutout, 330}, Color::black.withAlpha(0.35f), nullptr);
    UIImage& notch = Box(glass, {0, 95, 30, 140}, Color::black);
    Text& told = Words(screen, {110, 506, 740, 30}, "", 16, Skin::paper, TextAnchor::MiddleCenter);

    auto& adapter = window.sceneObject().AddComponent<SafeAreaAdapter>(
        [&](SafeAreaAdapter& made) { made.adapterChildNodes = {&window.rectTransform()}; });
    adapter.Init(true, true, 0);
    // This callback runs after Build has returned. What it captures by reference are objects of
    // the scene, and cutout is a compile-time constant; an ordinary local captured this way would
    // dangle. As turn starts at -1, the first frame already sets everything up.
    EachFrame(glass.sceneObject(), [&, turn = -1](float time) mutable {
        if (turn == int(time / 2.5f)) return;
        turn = int(time / 2.5f);
        const bool isLeft = turn % 2 == 0;
        DeviceInfo::orientation = isLeft ? ScreenOrientation::LandscapeLeft : ScreenOrientation::LandscapeRight;
        // On the right, the strip starts at 700 - 44 = 656 and the cutout at 700 - 30 = 670, so
        // both end at the glass's edge.
        strip.rectTransform().SetAnchoredPosition({isLeft ? 0.0f : 700 - cutout, 0});
        notch.rectTransform().SetAnchoredPosition({isLeft ? 0.0f : 670, -95});
        told.SetText(isLeft ? "cutout on the left  刘海在左" : "cutout on the right  刘海在右");
        // Sent last, so that whoever handles the message reads the new orientation.
        MsgDispatcher::SendMessage(GlobalEventType::FIT_SCREEN_FOR_WINDOW);
    });

    // Two icons with a design size of 1280 x 720, which scale with the screen.
    for (int i = 0; i < 2; ++i) {
        UIImage& sign = Box(screen, {0, 0, 90, 90}, Color::white, Skin::signs().GetSprite(i));
        sign.rectTransform().SetAnchors({}, {});
        sign.rectTransform().SetPivot({0.5f, 0.5f});
        sign.rectTransform().SetAnchoredPosition({float(60 + 840 * i), 540});
        sign.sceneObject().AddComponent<UIAdaption>([](UIAdaption& made) { made.isCaculateMin = true; });
    }
}

}  // namespace

void AddCutoutScene() {
    SampleScenes::Add("cutout", "A window that keeps clear of a phone's cutout, whichever way it is held", Build);
}

}  // namespace sample
