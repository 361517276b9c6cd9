// The game's windows open when they are asked for, and make room for each other.
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityManager.h"
#include "client/gui/windows/UIManager.h"
#include "engine/content/Template.h"
#include "engine/input/Input.h"
#include "engine/lua/ScriptState.h"
#include "engine/ui/text/Text.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {
namespace {

using sample::Hand;

struct GameWindows : testing::Test {
    void SetUp() override {
        game.emplace();
        game->BeginBesideTheSmith();
        game->Play(sample::Evening::Login());
    }
    void TearDown() override {
        if (game) EXPECT_THAT(game->errors, testing::IsEmpty());
    }
    void Press(std::initializer_list<KeyCode> keys) {
        for (const KeyCode key : keys) game->Play(Hand::Press(key));
    }
    bool Goes(const char* window) {
        return game->Until([=] { return !Hand::Sees(window); }, 2);
    }
    std::optional<ValleyGame> game;
};

constexpr const char* allWindows[] = {"Bag/Close", "AreaMap/Close", "Settings/Close", "Portrait/Panel", "Chat/Window"};

std::vector<std::string> OpenNow() {
    std::vector<std::string> open;
    std::copy_if(std::begin(allWindows), std::end(allWindows), std::back_inserter(open), Hand::Sees);
    return open;
}

TEST_F(GameWindows, KeysOpenNoWindowsDuringCutScenesAndMapLoads) {
    const auto pressAll = [&] {
        Press({KeyCode::Return, KeyCode::B, KeyCode::M, KeyCode::O, KeyCode::C, KeyCode::R, KeyCode::Tab});
        ScriptState::current().Run("assert(not require('lua.orders').given.alone, 'he fights alone')");
    };
    ScriptState::current().Run("require('lua.tale').Tell(function(_, action) Later = action end)");
    game->Play(Hand::See("Duel(Clone)"));
    game->Pass(0.5);
    pressAll();
    game->Pass(0.5);
    EXPECT_THAT(OpenNow(), testing::IsEmpty());
    EXPECT_FALSE(EntityManager::MainPlayer()->IsRiding());
    const auto words = [] { return SceneObject::Find("Duel(Clone)/Screen/Words")->GetComponent<Text>()->text(); };
    EXPECT_THAT(words(), testing::HasSubstr("a wanderer met"));
    Press({KeyCode::Escape});
    EXPECT_THAT(words(), testing::HasSubstr("beyond the south gate")) << "Escape skips the cut-scene";
    ScriptState::current().Run("Later()");
    EXPECT_TRUE(Goes("Duel(Clone)"));
    game->Pass(0.5);
    EXPECT_THAT(OpenNow(), testing::IsEmpty());

    ScriptState::current().Run("require('lua.travel').To(2, 50, 51)");
    game->Play(Hand::See("MapLoadingScreen"));
    pressAll();
    game->Play(Hand::Miss("MapLoadingScreen"));
    ScriptState::current().Run("require('lua.story').Tell('GolemWakes')");
    game->Play(Hand::See("GolemWakes/Screen"));
    pressAll();
    Press({KeyCode::Escape});
    EXPECT_TRUE(Goes("GolemWakes/Screen")) << "Escape skips this cut-scene, too";
    game->Pass(0.5);
    EXPECT_THAT(OpenNow(), testing::IsEmpty());
    const Vec2 from = EntityManager::MainPlayer()->GetPosition2D();
    game->Play(Hand::Press(KeyCode::D, 1));
    EXPECT_GT(Distance(EntityManager::MainPlayer()->GetPosition2D(), from), 1)
        << "the keys move the hero and write nothing";
}

TEST_F(GameWindows, WindowsCloseForACutScene) {
    Press({KeyCode::B, KeyCode::M, KeyCode::Return});
    game->Play(Hand::See("Chat/Window"));
    ScriptState::current().Run("require('lua.tale').Tell(function(_, action) Later = action end)");
    game->Play(Hand::See("Duel(Clone)/Screen"));
    game->Pass(0.5);
    EXPECT_THAT(OpenNow(), testing::IsEmpty());
    game->TakePicture("story");
    Press({KeyCode::Escape});
    ScriptState::current().Run("Later()");
    EXPECT_TRUE(Goes("Duel(Clone)"));
    Press({KeyCode::M});
    game->Play(Hand::Touch("AreaMap/View/List/Place2"));
    EXPECT_TRUE(Goes("AreaMap"));
}

// A lets the hero move before it ends. B, C and D have no clip that does so. C begins when B ends.
TEST_F(GameWindows, HeroMovesAfterCutScenesThatWereReplacedSkippedOrPlayed) {
    ScriptState::current().Run("require('lua.tale').Tell(function(_, action) Later = action end)");
    game->Play(Hand::See("Duel(Clone)/Screen"));
    ScriptState::current().Run(R"(
        shown, hasEnded = "", false
        TimelineManager = {
            GetDuration = function() return 9 end,
            HasEnded = function() return hasEnded end,
            SetChildText = function() end,
            StartWithTag = function(tag) shown, playing = shown .. tag .. " starts, ", tag end,
            Stop = function(tag)
                if playing ~= tag then return end
                shown, playing = shown .. tag .. " ends, ", nil
                if tag == "B" then require("lua.story").Tell "C" end
            end}
        local story = require "lua.story"
        story.Tell "A"
        Story.End()
        story.Tell "B")");
    EXPECT_TRUE(Goes("Duel(Clone)"));
    ScriptState::current().Run(R"(
        assert(StorySystem.Instance:IsPlayStory(), "the hero may move during B")
        CloseInFront()
        assert(StorySystem.Instance:IsPlayStory(), "the hero may move during C")
        CloseInFront()
        assert(shown == "A starts, A ends, B starts, B ends, C starts, C ends, ", shown))");
    const auto walked = [&](KeyCode key) {
        const Vec2 from = EntityManager::MainPlayer()->GetPosition2D();
        game->Play(Hand::Press(key, 1));
        return Distance(EntityManager::MainPlayer()->GetPosition2D(), from);
    };
    EXPECT_GT(walked(KeyCode::D), 1);
    ScriptState::current().Run("require('lua.story').Tell 'D'");
    EXPECT_EQ(walked(KeyCode::A), 0);
    ScriptState::current().Run("hasEnded = true");
    game->Pass(0.5);
    EXPECT_GT(walked(KeyCode::A), 1);
}

TEST_F(GameWindows, LongListOfPlacesScrolls) {
    ScriptState::current().Run(
        "local signs = require('lua.places')[1].signs for i = 1, 6 do signs[4 + i] = signs[i] end");
    Press({KeyCode::M});
    game->Play(Hand::See("AreaMap/View/List/Map2"));
    game->Pass(0.5);
    const auto place = [](const char* path) { return PlaceOnScreen(RectTransform::Of(*SceneObject::Find(path))); };
    const auto isLastShown = [&] { return place("AreaMap/View").Contains(place("AreaMap/View/List/Map2").center()); };
    EXPECT_FALSE(isLastShown());
    for (const char* entry : {"AreaMap/View/List/Place5", "AreaMap/View/List/Place9"})
        game->Play(Hand::Swipe(entry, {0, 300}));
    EXPECT_TRUE(game->Until(isLastShown, 2));
}

TEST_F(GameWindows, PlaceOnTheMapLeadsTheHeroToTheSeller) {
    game->Play(Hand::Touch("Shop/Close"));
    EXPECT_TRUE(Goes("Shop/Close"));
    Press({KeyCode::M});
    game->TakePicture("map");
    game->Play(Hand::Touch("AreaMap/View/List/Place1"));
    EXPECT_TRUE(Goes("AreaMap"));
    EXPECT_TRUE(game->Until([] { return Hand::Sees("Shop/Close"); }, 2)) << "the hero stands before the seller already";
}

TEST_F(GameWindows, HintWaitsWhileAWindowCoversItsTarget) {
    const char* guide = "Canvas_ModelTipOnUITopLayer/Guide";
    game->Play(Hand::Touch("Shop/Close"));
    Press({KeyCode::M});
    ScriptState::current().Run("require('lua.things').Own(3001, 1, 4, 1)");
    game->Pass(1);
    EXPECT_FALSE(Hand::Sees(guide));
    Press({KeyCode::Escape});
    EXPECT_TRUE(game->Until([=] { return Hand::Sees(guide); }, 2));
    game->TakePicture("hint");
    Press({KeyCode::M});
    EXPECT_FALSE(Hand::Sees(guide)) << "the hint would highlight a line of the map";
}

TEST_F(GameWindows, NewcomerReadsBothHintsAfterClosingAWindow) {
    const auto hint = [] { return TextOf("/Hint/Panel/Text"); };
    ASSERT_TRUE(game->Until([] { return Hand::Sees("Shop/Close"); }, 5));
    game->Pass(15);
    game->Play(Hand::Touch("Shop/Close"));
    game->Pass(1);
    EXPECT_THAT(hint(), testing::StartsWith("Ring: walk."));
    EXPECT_TRUE(game->Until([&] { return hint().starts_with("Elder Ming waits"); }, 10));
}

TEST_F(GameWindows, EscapeClosesOneWindowAfterAnotherFromTheFront) {
    Press({KeyCode::M, KeyCode::Return, KeyCode::Escape, KeyCode::O});
    game->TakePicture("many");
    EXPECT_THAT(OpenNow(), testing::ElementsAre("Settings/Close", "Chat/Window"))
        << "settings and chat replaced the map";
    for (const char* front : {"Settings/Close", "Chat/Window"}) {
        const size_t before = OpenNow().size();
        Press({KeyCode::Escape});
        EXPECT_TRUE(Goes(front));
        EXPECT_EQ(OpenNow().size(), before - 1);
    }
}

TEST_F(GameWindows, ChatAndBagReplaceEachOther) {
    Press({KeyCode::Return, KeyCode::Escape, KeyCode::B});
    EXPECT_THAT(OpenNow(), testing::ElementsAre("Bag/Close"));
    Press({KeyCode::Return});
    EXPECT_THAT(OpenNow(), testing::ElementsAre("Chat/Window"));
    game->Play(Hand::Type("half a li"));
    game->Play(Hand::Touch("Menu/Bag"));
    EXPECT_THAT(OpenNow(), testing::ElementsAre("Bag/Close")) << "although the player was typing";
    Press({KeyCode::Return});
    EXPECT_EQ(TextOf("Chat/Window/Input/Field/Text"), "half a li");
}

TEST_F(GameWindows, ShopReplacesTheMapOnlyIfThePlayerAsksForIt) {
    game->Play(Hand::Touch("Shop/Close"));
    Press({KeyCode::M});
    const auto offer = [&](int asked) {
        ScriptState::current().Run(fmt::format("require('lua.windows.shop').Offer('Bram', {}, {{}})", asked));
        game->Pass(1);
        return Hand::Sees("Shop/Close");
    };
    EXPECT_FALSE(offer(0));
    EXPECT_THAT(OpenNow(), testing::ElementsAre("AreaMap/Close"));
    EXPECT_TRUE(offer(1));
    EXPECT_THAT(OpenNow(), testing::IsEmpty());

    game->Play(Hand::Touch("Shop/Close"));
    Press({KeyCode::O});
    ScriptState::current().Run("require('lua.windows').Ask('Goodbye')");
    EXPECT_FALSE(offer(1)) << "the question has to be answered first";
    Press({KeyCode::Escape});
    EXPECT_THAT(OpenNow(), testing::ElementsAre("Settings/Close"));
}

// Follows the README of the content, whose examples are indented.
TEST_F(GameWindows, CharacterPreviewOfTheReadmeIsInFrontOfTheGame) {
    std::string readme = ReadTextFile("sample/content/README.md"), figure, script;
    readme = readme.substr(readme.find("**A character preview"));
    for (const std::string_view line : Split(std::string_view(readme).substr(0, readme.find("**A map**")), '\n'))
        if (line.starts_with("    ")) (line.starts_with("    window:") ? script : figure).append(line);
    const auto made = Template::FromJson(R"({"components": {
        "RectTransform": {"anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [0, 0]}, "Image": {"color": [0, 0, 0, 1]},
        "Lua.CSGUIWindowLua": {"ChildTransformArray": [".", ".", "Figure"]}}, "children": [)" +
                                         figure + "]}");
    const int top = 7;  // the canvas of questions such as "Leave already?"
    ScriptState::current().Set("window", UIManager::CreateWindow(*made, top, AssetRefPtr()));
    ScriptState::current().Run(script);
    game->Pass(3);
    game->TakePicture("preview");
    Render::draws = true;
    game->Frame();
    const Image picture = Render::screen().Read();
    EXPECT_GT(picture.At(640, 360).b, 0.6f) << "the knight's blue coat, in the light of the lamp";
    const Vec2 button = PlaceOnScreen(RectTransform::Of(*SceneObject::Find("skillbar/Alone"))).center();
    EXPECT_EQ(picture.At(int(button.x), int(button.y)), Color::black);
}

// These windows close at once, so the second tap meets what lay behind them.
TEST_F(GameWindows, DoubleTapOnACloseButtonDoesNotMoveTheHero) {
    const auto walksBy = [&](const char* button) {
        game->Play(Hand::See(button));
        game->Pass(1);
        const Vec2 place = PlaceOnScreen(RectTransform::Of(*SceneObject::Find(button))).center();
        const Vec2 from = EntityManager::MainPlayer()->GetPosition2D();
        for (const auto kind : {InputEvent::TouchDown, InputEvent::TouchUp, InputEvent::TouchDown, InputEvent::TouchUp})
            Input::Take({.kind = kind, .position = place});
        EXPECT_TRUE(Goes(button));
        game->Pass(1);
        return Distance(from, EntityManager::MainPlayer()->GetPosition2D());
    };
    Press({KeyCode::Return});
    EXPECT_LT(walksBy("Chat/Window/Close"), 0.1f);
    game->Play(Hand::Touch("Menu/Hero"));
    EXPECT_LT(walksBy("Portrait/Panel/Close"), 0.1f);
}

TEST_F(GameWindows, SeriesOfClicksOnACloseButtonDoesNotMoveTheHero) {
    const auto walksBy = [&](const Vec2& place, double pause) {
        const Vec2 from = EntityManager::MainPlayer()->GetPosition2D();
        for (int i = 0; i < 6; ++i) {
            Input::Take({.kind = InputEvent::MouseDown, .position = place});
            game->Pass(0.05);
            Input::Take({.kind = InputEvent::MouseUp, .position = place});
            game->Pass(pause);
        }
        return Distance(from, EntityManager::MainPlayer()->GetPosition2D());
    };
    for (const char* button : {"Shop/Close", "Bag/Close"}) {
        game->Play(Hand::See(button));
        game->Pass(1);
        const Vec2 place = PlaceOnScreen(RectTransform::Of(*SceneObject::Find(button))).center();
        for (const double pause : {0.1, 0.2, 0.35}) EXPECT_LT(walksBy(place, pause), 0.1f) << button << " " << pause;
        Press({KeyCode::B});
    }
    game->Play(Hand::Touch("Bag/Close"));
    EXPECT_GT(walksBy({500, 300}, 0.2), 1) << "quick clicks elsewhere are meant for the ground";
}

TEST_F(GameWindows, WindowsStayClosedUntilAQuestionIsAnswered) {
    game->Play(Hand::Touch("Shop/Close"));
    game->Play(Hand::Touch("skillbar/Alone"));
    ScriptState::current().Run("require('lua.windows.farewell').Learn(60, 3, 1)");
    for (const char* question : {"Farewell", "Goodbye"}) {
        ScriptState::current().Run(fmt::format("require('lua.windows').Open('{}')", question));
        const std::string panel = fmt::format("{}/Panel", question);
        game->Play(Hand::See(panel));
        Press({KeyCode::B, KeyCode::M});
        ScriptState::current().Run("require('lua.chat').Open() require('lua.windows.shop').Offer('Bram', 0, {})");
        game->Pass(0.5);
        EXPECT_THAT(OpenNow(), testing::IsEmpty());
        EXPECT_FALSE(Hand::Sees("Shop/Title"));
        ScriptState::current().Run(R"(require('lua.chat').TalkTo(5, 'Mara')
            assert(tostring(ChatInterface.Instance.actorId) == '0', 'her talk is not shown, but receives the next text'))");
        Press({KeyCode::Return});
        EXPECT_TRUE(Goes(panel.c_str())) << "Return gives the friendly answer";
        EXPECT_THAT(OpenNow(), testing::IsEmpty());
    }
    ScriptState::current().Run("assert(not require('lua.orders').given.alone, 'he fights on')");
}

TEST_F(GameWindows, FarewellWindowIsShownOnlyOnce) {
    game->Play(Hand::Touch("Shop/Close"));
    Press({KeyCode::B});
    // The server sends the farewell again while the player still reads another window.
    for (int i = 0; i < 2; ++i) ScriptState::current().Run("OnRecvPacket(200, 25, 60, 3, 1)");
    game->Pass(8);
    EXPECT_FALSE(Hand::Sees("Farewell/Panel"));
    Press({KeyCode::B});
    game->Play(Hand::See("Farewell/Panel"));
    Press({KeyCode::Return});
    EXPECT_TRUE(Goes("Farewell/Panel"));
    game->Pass(3);
    EXPECT_FALSE(Hand::Sees("Farewell/Panel"));
}

TEST_F(GameWindows, BagTellsWhyAPotionWasNotUsed) {
    game->Play(Hand::Touch("Shop/Ware1/Buy"));  // Buys a potion while the hero's health is full.
    game->Play(Hand::Touch("Shop/Close"));
    game->Play(Hand::Touch("Menu/Bag"));
    game->Play(Hand::Touch("Bag/Chosen/Use"));
    const auto* answer = SceneObject::Find("Bag/Message")->GetComponent<Text>();
    EXPECT_TRUE(game->Until([=] { return answer->text() == "You are well already"; }, 5));
    game->TakePicture("well");
}

}  // namespace
}  // namespace client
