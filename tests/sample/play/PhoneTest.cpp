// The game on a phone: a screen of six inches, 2340 pixels wide, and touches only.
#include <SDL_events.h>

#include "client/chat/service/ChatInterface.h"
#include "client/common/components/DOTweenBuilder.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityManager.h"
#include "client/gui/kit/CSGUIManager.h"
#include "client/hud/overhead/HUDComponent.h"
#include "engine/content/Bundle.h"
#include "engine/content/Template.h"
#include "engine/core/Instantiate.h"
#include "engine/device/Window.h"
#include "engine/input/Input.h"
#include "engine/lua/ScriptState.h"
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
        DeviceInfo::dotsPerInch = dotsPerInch;
        game.emplace(fs::path(), Device::OffScreen(2340, 1080));
    }
    std::optional<ValleyGame> game;
};

// Returns the size of a control's touchable area in the control's own space. It includes child objects that react to
// touches.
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

Vec2 Middle(const std::string& path) {
    const RectTransform& rect = RectTransform::Of(*SceneObject::Find(path));
    const auto corners = rect.worldCorners();
    return ScreenPlace::Of((corners[0] + corners[2]) * 0.5f, Canvas::Above(rect)->camera());
}

}  // namespace

TEST_F(Phone, ButtonsAndTextsAreLargeEnough) {
    game->Play(sample::Evening::Login());
    ASSERT_THAT(game->errors, testing::IsEmpty());
    constexpr float smallestButton = 6.95f, smallestText = 1.99f;  // in millimetres
    const Canvas& canvas = *CSGUIManager::Instance()->defaultCanvas;
    const float unit = canvas.scaleFactor() / pixelsPerMillimetre;
    int buttons = 0, texts = 0;
    for (const char* name : {"ui/windows.ab", "ui/interface.ab", "ui/maps.ab", "ui/hero.ab", "ui/skillbar.ab"}) {
        Bundle* bundle = Bundle::Find(name) ? Bundle::Find(name) : Bundle::Open(ValleyContent() / "release" / name);
        ASSERT_TRUE(bundle) << name;
        for (Template* each : bundle->LoadAll<Template>()) {
            SceneObject& made = Instantiate(each->root(), {.parent = &canvas.transform(), .inactive = true});
            made.ForEachInTree([&](SceneObject& part) {
                // The part's tween starts at scale 0.
                if (part.GetComponent<DOTweenBuilder>()) part.transform().SetLocalScale(Vec3::one);
                const float scale = part.transform().lossyScale().x / canvas.transform().lossyScale().x * unit;
                if (const auto* control = part.GetComponent<Selectable>(); control && control->interactable()) {
                    const Vec2 size = Reach(*control) * scale;
                    ++buttons;
                    EXPECT_GE(std::min(size.x, size.y), smallestButton) << each->name() << ": " << part.name();
                }
                const auto* text = part.GetComponent<Text>();
                const auto* mesh = part.GetComponent<TextMeshGraphic>();
                if ((!text && !mesh) || scale == 0) return;  // Some texts only store a number and are never shown.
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

// A finger on the stick doesn't end the recording. A phone call does, and then the recording isn't sent.
TEST_F(Phone, VoiceIsRecordedWhileTheButtonIsHeld) {
    struct : sample::VoiceMail {
        using VoiceMail::VoiceMail;
        int StartRecording(const std::string&) override { return 0; }  // This machine may have no microphone.
        int StopRecording() override { return 0; }
        int Upload(const std::string&, int) override {
            ++sent;
            return 0;
        }
        int sent = 0;
    } mail{game->folder / "mail"};
    VoiceService::Provide(&mail);
    game->Play(sample::Evening::Login());
    game->Play(Hand::Touch("Chat/BottomPanel"));
    game->Play(Hand::See("Chat/Window/Speak"));
    std::vector<RaycastResult> tapped;
    EventSystem::current()->RaycastAll(Middle("Chat/BottomPanel"), tapped);
    EXPECT_THAT(tapped, testing::IsEmpty()) << "touches here reach the ground";
    const Vec2 speak = Middle("Chat/Window/Speak"), aside{1500, 600};
    const auto finger = [&](InputEvent::Kind kind, int64_t id, const Vec2& place) {
        Input::Take({.kind = kind, .id = id, .position = place});
        game->Pass(0.2);
    };
    const auto isHeard = [] { return ChatInterface::Recording && Hand::Sees("Chat/Window/Recording"); };
    const auto isSilent = [] { return !ChatInterface::Recording && !Hand::Sees("Chat/Window/Recording"); };

    finger(InputEvent::TouchDown, 7, aside);
    finger(InputEvent::TouchDown, 8, speak);
    EXPECT_TRUE(isHeard());
    game->TakePicture("heard");
    game->Pass(2.5);
    finger(InputEvent::TouchUp, 8, speak);
    EXPECT_TRUE(isSilent());
    EXPECT_EQ(mail.sent, 1);
    finger(InputEvent::TouchUp, 7, aside);
    mail.finished.Fire(VoiceService::Finished::Uploaded, 1, "", "");

    finger(InputEvent::TouchDown, 8, speak);
    EXPECT_TRUE(isHeard());
    game->Pass(2.5);
    SDL_Event event{};
    event.type = SDL_APP_WILLENTERBACKGROUND;
    Window::TellWorld(event);
    EXPECT_FALSE(ChatInterface::Recording) << "a call ends the recording, though no frames run meanwhile";
    event.type = SDL_APP_DIDENTERFOREGROUND;
    Window::TellWorld(event);
    game->Pass(0.2);
    EXPECT_TRUE(isSilent());

    finger(InputEvent::TouchDown, 8, speak);
    EXPECT_TRUE(isHeard());
    game->Pass(2.5);
    finger(InputEvent::TouchDown, 9, Middle("Chat/Window/Close"));
    finger(InputEvent::TouchUp, 9, Middle("Chat/Window/Close"));
    EXPECT_FALSE(ChatInterface::Recording);
    finger(InputEvent::TouchUp, 8, speak);
    game->Play(Hand::Touch("Chat/BottomPanel"));
    game->Pass(0.5);
    EXPECT_TRUE(isSilent());
    EXPECT_EQ(mail.sent, 1) << "an interrupted recording isn't sent";
    EXPECT_THAT(game->errors, testing::IsEmpty());
    VoiceService::Provide(&game->voices);
}

// The network has changed during the pause, without any notice: the client checks its connection as soon as it resumes.
TEST_F(Phone, DeadConnectionIsFoundRightAfterAPause) {
    game->Play(sample::Evening::Login());
    ScriptState::current().Run("link = package.loaded['lua.link']  hear = link.Hear  link.Hear = function() end");
    game->world.Pause(true);
    game->now += 600;
    game->world.Pause(false);
    EXPECT_TRUE(game->Until([&] { return !game->valley->IsHere("Traveller"); }, 4));
    ScriptState::current().Run("link.Hear = hear");
    EXPECT_TRUE(game->Until([&] { return game->valley->IsHere("Traveller"); }, 4));
    EXPECT_THAT(game->errors, testing::IsEmpty());
}

// Fingers that drift by two millimetres still tap, in a list, on a button and on the ground.
TEST_F(Phone, DriftingTouchesStillCountAsTaps) {
    game->Play(sample::Evening::Login());
    const auto tap = [&](Vec2 place, Vec2 drift = {6, 9}) {
        for (int step = 0; step <= 3; ++step) {
            Input::Take({.kind = step == 0 ? InputEvent::TouchDown : InputEvent::TouchMove, .position = place});
            game->Frame();
            if (step < 3) place += drift;
        }
        Input::Take({.kind = InputEvent::TouchUp, .position = place});
        game->Pass(0.3);
    };
    const Vec2 start = EntityManager::MainPlayer()->GetPosition2D();
    tap({1400, 560}, {90, 0});
    game->Pass(1);
    EXPECT_EQ(EntityManager::MainPlayer()->GetPosition2D(), start) << "turning the camera doesn't move the hero";
    tap({1400, 560});
    game->Pass(1);
    EXPECT_GT(Distance(EntityManager::MainPlayer()->GetPosition2D(), start), 0.5f);

    tap(Middle("Menu/Bag"));
    game->Play(Hand::See("Bag/List"));
    game->Pass(1);
    const auto chosen = [] { return SceneObject::Find("Bag/Chosen/Name")->GetComponent<Text>()->text(); };
    const std::string first = chosen();
    tap(Middle("Bag/List") + Vec2{0, -40});
    EXPECT_NE(chosen(), first);
    EXPECT_THAT(game->errors, testing::IsEmpty());
}

// Taps on the ground are ignored where a button was just tapped, since windows may close at the first tap of a series.
TEST_F(Phone, TapOnTheGroundCountsRightAfterASkillWhileTheSwordIsHeld) {
    game->Play(sample::Evening::Login());
    const PlatformKind before = std::exchange(Platform::kind, PlatformKind::Android);
    Input::Take({.kind = InputEvent::TouchDown, .id = 1, .position = Middle("skillbar/Attack")});
    game->Pass(0.3);
    const Vec2 start = EntityManager::MainPlayer()->GetPosition2D();
    for (const Vec2& place : {Middle("skillbar/Slot4"), Vec2{1400, 560}}) {
        Input::Take({.kind = InputEvent::TouchDown, .id = 2, .position = place});
        game->Pass(0.1);
        Input::Take({.kind = InputEvent::TouchUp, .id = 2, .position = place});
        game->Pass(0.1);
    }
    game->Pass(2);
    EXPECT_GT(Distance(EntityManager::MainPlayer()->GetPosition2D(), start), 0.5f);
    Platform::kind = before;
    EXPECT_THAT(game->errors, testing::IsEmpty());
}

TEST_F(Phone, NamesAreReadableFromADistance) {
    game->Play(sample::Evening::Login());
    const float unit = CSGUIManager::Instance()->defaultCanvas->scaleFactor() / pixelsPerMillimetre;
    int names = 0;
    for (const HUDComponent* sign : SceneObject::FindComponents<HUDComponent>()) {
        const Transform* name = sign->transform().Find("Parts/name");
        const float scale = sign->transform().localScale().x;
        if (!name || scale == 0) continue;  // The name is behind the camera.
        ++names;
        EXPECT_GE(float(name->sceneObject().GetComponent<Text>()->fontSize()) * scale * unit, 1.5f);
    }
    EXPECT_GT(names, 3);
}

// Whichever way the phone is held, its camera must not cover a window.
TEST_F(Phone, WindowsAvoidTheCameraCutout) {
    Render::SetSafeArea(Rect{90, 0, 2250, 1080});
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
    const auto right = [](const char* path) {
        return PlaceOnScreen(RectTransform::Of(*SceneObject::Find(path))).xMax();
    };
    turn(SDL_ORIENTATION_LANDSCAPE_FLIPPED);
    game->Play(Hand::Touch("Login/Panel/Enter"));
    game->Play(Hand::See("Heroes/Enter"));
    EXPECT_LT(right("Heroes/Enter"), 2250);
    game->Pass(2);
    game->Play(Hand::Touch("Heroes/Enter"));
    ASSERT_TRUE(game->Until([] { return Hand::Sees("Menu/Bag"); }));
    game->Pass(3);
    const float beside = left("skillbar"), power = left("SystemMsgTip/Power"), deeds = left("SystemMsgTip/Deeds");
    turn(SDL_ORIENTATION_LANDSCAPE);
    EXPECT_NEAR(left("skillbar") - beside, 90, 1) << "it moves to the side that the camera doesn't need any more";
    EXPECT_NEAR(left("SystemMsgTip/Power") - power, 90, 1);
    EXPECT_NEAR(left("SystemMsgTip/Deeds") - deeds, 90, 1);
    const float held = left("Status");
    EXPECT_GE(held, 90);
    turn(SDL_ORIENTATION_LANDSCAPE_FLIPPED);
    EXPECT_LT(left("Status"), 90) << "the camera is on the other side now";
    turn(SDL_ORIENTATION_LANDSCAPE);
    EXPECT_NEAR(left("Status"), held, 1);
    Render::SetSafeArea({});
    game->Pass(1);
    EXPECT_LT(left("Status"), 90) << "the phone was unfolded, and its inner screen has no cutout";
    EXPECT_THAT(game->errors, testing::IsEmpty());
}

TEST_F(Phone, WindowsAvoidTheCameraCutoutAfterFolding) {
    game->Play(sample::Evening::Login());
    const auto left = [] { return PlaceOnScreen(RectTransform::Of(*SceneObject::Find("Status/Level"))).x; };
    ASSERT_LT(left(), 90);
    Render::SetSafeArea(Rect{90, 0, 2250, 1080});
    game->Pass(1);
    EXPECT_GE(left(), 90);
    Render::SetSafeArea({});
}

}  // namespace client
