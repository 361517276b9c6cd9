// The valley on a phone: six inches of glass, 2340 pixels wide, and nothing but fingers.
#include <SDL_events.h>

#include "client/gui/kit/CSGUIManager.h"
#include "engine/content/Bundle.h"
#include "engine/content/Template.h"
#include "engine/core/Instantiate.h"
#include "engine/device/Window.h"
#include "engine/platform/DeviceInfo.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/events/EventSystem.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/TextMeshGraphic.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {
namespace {

using sample::Hand;

constexpr float dotsPerInch = 430, pixelsPerMillimetre = dotsPerInch / 25.4f;

struct Phone : testing::Test {
    void SetUp() override {
        if (ValleyGame::wasPlayed) GTEST_SKIP() << "one process, one game";
        DeviceInfo::dotsPerInch = dotsPerInch;
        game.emplace(fs::path(), Device::OffScreen(2340, 1080));
    }
    std::optional<ValleyGame> game;
};

// What fingers may touch of it, in its own space: its picture, and whatever reaches beyond.
Vec2 Reach(const Selectable& control) {
    Vec2 low, high;
    const RectTransform& own = RectTransform::Of(control.sceneObject());
    control.sceneObject().ForEachInTree([&](SceneObject& each) {
        const Graphic* graphic = each.GetComponent<Graphic>();
        if (!graphic || !graphic->raycastTarget) return;
        const Rect area = graphic->rectTransform().rect();
        const Vec3 a = own.InverseTransformPoint(graphic->transform().TransformPoint({area.x, area.y, 0})),
                   b = own.InverseTransformPoint(graphic->transform().TransformPoint({area.xMax(), area.yMax(), 0}));
        low = {std::min(low.x, a.x), std::min(low.y, a.y)};
        high = {std::max(high.x, b.x), std::max(high.y, b.y)};
    });
    return high - low;
}

}  // namespace

TEST_F(Phone, ThumbsHitItsButtonsAndEyesReadItsTexts) {
    game->Play(sample::Evening::Login());
    ASSERT_THAT(game->errors, testing::IsEmpty());
    constexpr float smallestButton = 6.95f, smallestText = 1.99f;  // millimetres
    const Canvas& canvas = *CSGUIManager::Instance()->defaultCanvas;
    const float unit = canvas.scaleFactor() / pixelsPerMillimetre;
    int buttons = 0, texts = 0;
    for (const char* name : {"ui/windows.ab", "ui/interface.ab", "ui/maps.ab", "ui/hero.ab", "ui/skillbar.ab"}) {
        Bundle* bundle = Bundle::Find(name) ? Bundle::Find(name) : Bundle::Open(ValleyContent() / "release" / name);
        ASSERT_TRUE(bundle) << name;
        for (Template* each : bundle->LoadAll<Template>()) {
            SceneObject& made = Instantiate(each->root(), {.parent = &canvas.transform(), .inactive = true});
            made.ForEachInTree([&](SceneObject& part) {
                const float scale = part.transform().lossyScale().x / canvas.transform().lossyScale().x * unit;
                if (const auto* control = part.GetComponent<Selectable>(); control && control->interactable()) {
                    const Vec2 size = Reach(*control) * scale;
                    ++buttons;
                    EXPECT_GE(std::min(size.x, size.y), smallestButton) << each->name() << ": " << part.name();
                }
                const auto* text = part.GetComponent<Text>();
                const auto* mesh = part.GetComponent<TextMeshGraphic>();
                if (!text && !mesh) return;
                ++texts;
                EXPECT_GE(float(text ? text->fontSize() : mesh->fontSize()) * scale, smallestText)
                    << each->name() << ": " << part.name();
            });
            DestroyImmediate(made);
        }
    }
    EXPECT_GT(buttons, 40);
    EXPECT_GT(texts, 80);
}

// Whichever way the phone is held, its camera covers no window.
TEST_F(Phone, WindowsMakeRoomForTheCamera) {
    Render::SetSafeArea(Rect{90, 0, 2250, 1080});
    game->Play(sample::Evening::Login());
    ASSERT_TRUE(game->Until([] { return Hand::Sees("Menu/Bag"); }));
    const auto left = [](const char* path) {
        const RectTransform& window = RectTransform::Of(*SceneObject::Find(path));
        const Canvas* canvas = Canvas::Above(window);
        return ScreenPlace::Of(window.TransformPoint({window.rect().x, 0, 0}), canvas->camera()).x;
    };
    const auto turn = [&](int to) {
        SDL_Event event{};
        event.type = SDL_DISPLAYEVENT;
        event.display.event = SDL_DISPLAYEVENT_ORIENTATION;
        event.display.data1 = to;
        Window::TellWorld(event);
        game->Pass(0.2);
    };
    const float held = left("Status");
    EXPECT_GE(held, 90);
    turn(SDL_ORIENTATION_LANDSCAPE_FLIPPED);
    EXPECT_LT(left("Status"), 90) << "the camera is on the other side now";
    turn(SDL_ORIENTATION_LANDSCAPE);
    EXPECT_NEAR(left("Status"), held, 1);
    Render::SetSafeArea({});
    EXPECT_THAT(game->errors, testing::IsEmpty());
}

}  // namespace client
