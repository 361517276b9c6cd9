// Special widgets of windows: a scratch card, numbers that count up, mirrored pictures and a polygonal button.
#include "client/ui/UITypes.h"
#include "client/ui/display/MirrorUVImage.h"
#include "client/ui/display/NumberScroll.h"
#include "client/ui/display/SmallDisplays.h"
#include "client/ui/touch/ScratchCard.h"
#include "client/ui/touch/UIPolygon.h"
#include "engine/math/Random.h"
#include "engine/ui/controls/Slider.h"
#include "sample/scenes/Skin.h"

namespace sample {
namespace {

using namespace client;

// The silver layer of the scratch card, which hides the prize.
Strong<Texture> Foil() {
    // As large as the rectangle on which AddCard lays the card, so one pixel of foil covers one
    // unit of the panel. The fixed seed gives the same grain each time.
    Image foil(260, 120);
    Random chance(5);
    for (int y = 0; y < foil.height; ++y)
        for (int x = 0; x < foil.width; ++x) {
            // Diagonal bands, since the wave depends on x + y, with some grain on top. The
            // brightness stays between 0.48 and 0.72, so even the bluish channel, at most 0.75, is
            // not cut off at 1.
            const float light = 0.6f + 0.08f * std::sin(float(x + y) * 0.09f) + chance.Range(-0.04f, 0.04f);
            foil.Set(x, y, {light, light, light * 1.04f, 1});
        }
    return Texture::From(foil, false);
}

void AddCard(Transform& screen) {
    Transform& panel = Panel(screen, {40, 40, 320, 240}, "A card to rub  刮刮卡");
    // The prize is created before the card and in the same rectangle, so the card covers it. It
    // takes no raycasts, which leaves the touches to the card.
    Words(panel, {30, 66, 260, 120}, "100 coins!", 30, Skin::gold, TextAnchor::MiddleCenter).raycastTarget = false;
    ScratchCard& card = SceneObject::Create("Card", &panel).AddComponent<ScratchCard>([](ScratchCard& made) {
        made.SetTexture(Foil().get());
        made.brushSize = 30;
    });
    Lay(card, {30, 66, 260, 120});
    Text& share = Words(panel, {30, 196, 260, 26}, "", 15, Skin::mist, TextAnchor::MiddleCenter);
    // The share arrives as a fraction: 0.25 is shown as "25 %".
    card.progressChanged.Add([&share](float gone) { share.SetText(fmt::format("{:.0f} %", gone * 100)); });
    auto& hand = card.sceneObject().AddComponent<ScratchCardOspreyCompoment>([&](ScratchCardOspreyCompoment& made) {
        made.manager = &card;
        made.curve.keys = {{.value = 0.2f}, {.time = 0.5f, .value = 0.8f}, {.time = 1, .value = 0.3f}};
    });
    // Started only after the initialiser has set the card and the curve that the automatic hand
    // follows.
    hand.StartAuto();
}

void AddNumbers(Transform& screen) {
    Transform& panel = Panel(screen, {400, 40, 240, 240}, "Numbers  数字");
    Text& count = Words(panel, {20, 70, 200, 44}, "0", 32, Skin::gold, TextAnchor::MiddleCenter);
    NumberScroll& scroll = count.sceneObject().AddComponent<NumberScroll>();
    // Set before the first RefreshValue below, so that the opening run already reaches the text.
    // The format drops the decimals of the values in between.
    scroll.SetTextCallback([&count](double value, bool) { count.SetText(fmt::format("{:.0f}", value)); });
    PushButton(panel, {50, 130, 140, 36}, "+ 1000").onClick.Add([&scroll, sum = 0]() mutable {
        scroll.RefreshValue(sum += 1000);
    });
    scroll.RefreshValue(1250);
}

void AddMirrors(Transform& screen) {
    Transform& panel = Panel(screen, {680, 40, 240, 240}, "One quarter  四分之一");
    UIImage& flower = Box(panel, {50, 70, 140, 140}, Skin::jade, &Skin::shade());
    flower.SetImageType(ImageType::Simple);
    flower.sceneObject().AddComponent<QuadUVImage>();
    RawImage& stream = SceneObject::Create("Stream", &panel).AddComponent<RawImage>();
    stream.SetTexture(&Noise());
    Lay(stream, {20, 214, 200, 12});
    stream.sceneObject().AddComponent<RawImgUVAnimated>()._offsetXSpeed = 0.2f;
}

// A triangular button: presses beside the triangle hit the panel below.
void AddValley(Transform& screen) {
    Transform& panel = Panel(screen, {40, 310, 320, 240}, "No corners  多边形");
    Text& told = Words(panel, {20, 200, 280, 26}, "press the valley", 15, Skin::mist, TextAnchor::MiddleCenter);
    UIPolygon& valley = SceneObject::Create("Valley", &panel).AddComponent<UIPolygon>();
    Lay(valley, {60, 60, 200, 130});
    // The points count from the button's upper left corner with y upwards, so the lower edge is at
    // -130. The tip is in the middle of the upper edge and the base fills the lower one.
    valley.sceneObject().AddComponent<PolygonCollider>().points = {{0, -130}, {200, -130}, {100, 0}};
    // Draws the triangle as 13 strips that widen downwards: row 0 is about 15 wide and row 12 the
    // full 200. Each is 11 high at a spacing of 10, so that no gaps show. The strips take no
    // raycasts; otherwise their rectangles would catch presses that the polygon should judge.
    for (int row = 0; row < 13; ++row) {
        const float half = float(row + 1) / 13 * 100;
        Box(valley.transform(), {100 - half, float(row * 10), half * 2, 11}, Skin::jade * (0.6f + 0.03f * float(row)),
            nullptr)
            .raycastTarget = false;
    }
    valley.sceneObject().AddComponent<UIPolygonButton>([&](UIPolygonButton& button) {
        button.polygon = {&valley};
        // The count lives in the callback itself, so it lasts as long as the button's listener.
        button.onClick.Add([&told, times = 0]() mutable { told.SetText(fmt::format("pressed {} times", ++times)); });
    });
}

void BuildDisplays() {
    RegisterUITypes();
    // The collider is an engine type and is registered here by hand, before AddValley adds one.
    Register<PolygonCollider>("engine.PolygonCollider");
    Eye({0, 1, -6}, {0, 1, 0});
    Transform& screen = Screen();
    AddCard(screen);
    AddNumbers(screen);
    AddMirrors(screen);
    AddValley(screen);
}

}  // namespace

void AddDisplayScene() {
    SampleScenes::Add("displays", "A scratch card, running numbers, mirrored pictures and a triangular button",
                      BuildDisplays);
}

}  // namespace sample
