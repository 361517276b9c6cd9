// Keys go to the chat while the player writes, and to the game as soon as the line is sent.
#include "client/chat/service/ChatInterface.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "engine/input/Input.h"
#include "engine/lua/ScriptState.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/events/EventSystem.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/TextMeshGraphic.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {
namespace {

using sample::Hand;

TEST(Talk, HeroWalksAgainAfterAChatLine) {
    ValleyGame game;
    game.BeginBesideTheSmith();
    game.Play(sample::Evening::Login());
    const auto breads = [&] { return game.valley->BelongingsOf("Traveller").things[3002]; };
    game.Play(Hand::Touch("Shop/Ware2/Buy"));
    ASSERT_TRUE(game.Until([&] { return breads() == 1; }, 5));
    Hand::hasMouse = true;  // The player has a keyboard and a mouse, but has touched the screen before.
    const auto walks = [&] {
        const Ref<Creature> hero = EntityManager::MainPlayer();
        const Vec2 from = hero->GetPosition2D();
        game.Play(Hand::Press(KeyCode::S, 1));
        return Distance(from, hero->GetPosition2D());
    };
    game.Play(Hand::Press(KeyCode::Return));
    ASSERT_TRUE(game.Until([] { return Hand::Sees("Chat/Window/Close"); }, 5));
    EXPECT_TRUE(game.Until([] { return !Hand::Sees("Shop/Close"); }, 5)) << "chat and shop share one place";
    game.Play(Hand::Type("hi #1"));
    EXPECT_LT(walks(), 0.1f);
    game.Play(Hand::Press(KeyCode::Return));
    EXPECT_TRUE(game.Until(
        [] {
            const TextMeshPart* face = SceneObject::Find("Chat/Window")->GetComponentInChildren<TextMeshPart>();
            return face && face->picture;
        },
        5))
        << "the line shows its emoticon";
    game.TakePicture("said");
    EXPECT_LT(walks(), 0.1f) << "the chat still awaits the next line";
    game.Play(Hand::Type("how are you?"));
    game.Play(Hand::Touch("Chat/Window/Input/Send"));
    EXPECT_LT(walks(), 0.1f) << "it also does so after a click on the button";
    game.Play(Hand::Touch("Chat/Window/Channels/100"));
    EXPECT_LT(walks(), 0.1f) << "and after a click on the channel that is shown already";
    game.Play(Hand::Swipe("Chat/Window/List/View", {0, 60}));
    EXPECT_LT(walks(), 0.1f) << "and after a look at earlier lines";
    game.Play(Hand::Press(KeyCode::Return));
    EXPECT_TRUE(game.Until([] { return !Hand::Sees("Chat/Window/Close"); }, 5))
        << "without another line the chat closes";
    EXPECT_GT(walks(), 1);
    game.Play(Hand::Press(KeyCode::Return));

    // The news channel can only be read, and says so.
    game.Play(Hand::Touch("Chat/Window/Channels/0"));
    game.Play(Hand::Press(KeyCode::Return));
    EXPECT_EQ(SceneObject::Find("Chat/Window/Input/Field/Hint")->GetComponent<Text>()->text(), "You can't write here");
    game.TakePicture("news");
    game.Play(Hand::Touch("Chat/Window/Close"));
    game.Play(Hand::Press(KeyCode::Return));
    game.Play(Hand::Type("again"));
    EXPECT_LT(walks(), 0.1f) << "opening the chat lets the player write";
    EXPECT_EQ(breads(), 1) << "the key goes to the chat, not to the button that was pressed last";
    EXPECT_THAT(game.errors, testing::IsEmpty());
    Hand::hasMouse = false;
}

TEST(Talk, LettersGoToTheChatWhenTheHeroFallsWhileThePlayerWrites) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    game.Play(Hand::Press(KeyCode::Return));
    game.Play(Hand::Type("help"));
    ScriptState::current().Run("require('lua.chat').Say('@fall')");
    ASSERT_TRUE(game.Until([] { return EntityManager::MainPlayer()->IsDead(); }, 5));
    game.Play(Hand::Press(KeyCode('o')));
    EXPECT_FALSE(game.Until([] { return Hand::Sees("Settings/Close"); }, 1));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(Talk, HalfWrittenChatLineSurvivesAReconnect) {
    ValleyGame game(fs::path(), Device::OffScreen(1024, 768));  // On a tablet, the menu lies beside the chat.
    game.Play(sample::Evening::Login());
    game.Play(Hand::Press(KeyCode::Return));
    game.Play(Hand::Type("half a"));
    game.valley->server().BreakConnections();
    const auto isTold = [] {
        const auto place = [](const char* part) { return PlaceOnScreen(RectTransform::Of(*SceneObject::Find(part))); };
        const auto covers = [&](const char* part) { return place("/Hint/Panel").Overlaps(place(part)); };
        return TellsOfTrouble("/Hint/Panel/Text") && !covers("Chat/Window") && !covers("Menu/Bag");
    };
    EXPECT_TRUE(game.Until(isTold, 20)) << "the message covers neither the chat nor the menu";
    game.Play(Hand::Type(" sent"));
    game.Play(Hand::Press(KeyCode::Return));
    game.Play(Hand::Type("ence"));  // A text that couldn't be sent isn't selected; otherwise, this would replace it.
    game.TakePicture("lost");
    ASSERT_TRUE(game.Until([] { return EntityManager::MainPlayer(); }, 20));
    const auto said = [] { return ChatInterface::FindChannel(6)->GetMessageList().Count(); };
    EXPECT_EQ(said(), 0);
    game.Play(Hand::Touch("Chat/Window/Input/Send"));
    ASSERT_TRUE(game.Until([&] { return said() > 0; }, 5));
    EXPECT_EQ(static_cast<const ChatStruct&>(*ChatInterface::FindChannel(6)->GetMessageList()[0]).msg,
              "half a sentence");

    // Messages to the whole world need a pause between them. The refused one can be continued after a click, too.
    game.Play(Hand::Touch("Chat/Window/Channels/1"));
    game.Play(Hand::Type("one"));
    game.Play(Hand::Press(KeyCode::Return));
    game.Play(Hand::Type("tw"));
    game.Play(Hand::Touch("Chat/Window/Input/Send"));
    game.Play(Hand::Type("o"));
    game.Pass(2);
    game.Play(Hand::Press(KeyCode::Return));
    const auto& world = ChatInterface::FindChannel(1)->GetMessageList();
    ASSERT_TRUE(game.Until([&] { return world.Count() == 2; }, 5));
    EXPECT_EQ(static_cast<const ChatStruct&>(*world[1]).msg, "two");
}

TEST(Talk, PrivateChatStartsByATapOnAName) {
    ValleyGame game;
    game.BeginBesideTheSmith();
    ASSERT_TRUE(game.Until([] { return Hand::Sees("Login/Panel/Enter"); }));
    // Before the login this key is a letter of the name; in the game it opens the settings.
    game.Play(Hand::Press(KeyCode('o')));
    game.Play(Hand::Touch("Login/Panel/Field"));
    game.Play(Hand::Type("Tom"));
    game.Play(Hand::Press(KeyCode::Return));
    game.Pass(0.3);
    game.Play(Hand::Press(KeyCode::Return));  // A second press doesn't skip the choice of a hero.
    game.Play(Hand::Touch("Heroes/Enter", 30));
    EXPECT_FALSE(Hand::Sees("Settings/Close"));
    game.Play(Hand::See("skillbar"));
    game.Play(Hand::Miss("MapLoadingScreen"));
    game.Pass(2);
    EXPECT_TRUE(game.valley->IsHere("Tom"));
    game.Play(Hand::Press(KeyCode::Return));
    game.Play(Hand::Touch("Chat/Window/Channels/4"));
    game.TakePicture("nobody_yet");
    game.Play(Hand::Touch("Chat/Window/Channels/6"));
    game.Play(Hand::Touch("Chat/Window/Input/Field"));
    game.Play(Hand::Type("Hello"));
    game.Play(Hand::Press(KeyCode::Return));
    std::string line;  // a chat line by another character
    ASSERT_TRUE(game.Until(
        [&] {
            const Transform& lines = SceneObject::Find("Chat/Window/List/View/Lines")->transform();
            for (int i = 0; i < lines.childCount(); ++i)
                if (lines.Child(i).Find("Tap")) line = lines.Child(i).sceneObject().name();
            return !line.empty();
        },
        20));
    game.Play(Hand::Touch(fmt::format("Chat/Window/List/View/Lines/{}/Tap", line)));
    game.Play(Hand::Touch("Chat/Window/Input/Field"));
    game.Play(Hand::Type("Between #1 you "));
    game.TakePicture("alone");
    Input::Take({.kind = InputEvent::Typed, .text = "and me"});  // This text is typed in the same frame as Return.
    game.Play(Hand::Press(KeyCode::Return));
    const auto talk = [] { return ChatInterface::Instance()->GetPrivateChatMessageList(); };
    ASSERT_TRUE(game.Until([&] { return talk() && talk()->Count() == 2; }, 20)) << "the player's line and an answer";
    EXPECT_THAT(static_cast<const ChatStruct&>(*(*talk())[0]).msg, testing::MatchesRegex("Between <.*> you and me"))
        << "the player's own line shows its emoticons, too";
    game.TakePicture("answered");
    game.valley->server().BreakConnections();
    ASSERT_TRUE(game.Until([&] { return !game.valley->IsHere("Tom"); }));
    ASSERT_TRUE(game.Until([] { return SceneObject::Find("Shop/Close"); })) << "the hero stands beside the smith";
    EXPECT_TRUE(Hand::Sees("Chat/Window/Close")) << "the chat stays open";
    const int64_t smith = ChatInterface::Instance()->actorId;
    const auto isUnread = [&] { return ChatInterface::CheckHasUnRead(smith); };
    game.Play(Hand::Touch("Chat/Window/Input/Field"));
    game.Play(Hand::Type("Good night #2"));
    game.Play(Hand::Press(KeyCode::Return));
    game.Play(Hand::Touch("Chat/Window/Close"));
    EXPECT_TRUE(game.Until(isUnread, 20)) << "an answer that nobody sees counts as unread";
    EXPECT_THAT(static_cast<const ChatStruct&>(*(*talk())[2]).msg, testing::StartsWith("Good night <"))
        << "an emoticon";
    game.Play(Hand::Press(KeyCode::Return));
    EXPECT_FALSE(isUnread());

    // A character that is tapped on the map is offered as a contact, too.
    game.Play(Hand::Touch("Chat/Window/Close"));
    const auto isFree = [&](const Vec2& place) {
        std::vector<RaycastResult> covers;
        EventSystem::current()->RaycastAll(place, covers);
        return covers.empty() && Rect{0, 0, float(game.device->width()), float(game.device->height())}.Contains(place);
    };
    for (int attempt = 0; attempt < 200 && !Hand::Sees("Chat/Offer"); ++attempt) {
        std::vector<Creature*> others;
        EntityManager::Instance()->FindClosestEntitiesByType_All(EntityManager::MainPlayer()->handle(),
                                                                 TYPE_OTHER_PLAYER, others, -1);
        ASSERT_FALSE(others.empty());
        const Vec2 place = MapCameraLocator::mainMapCamera()->WorldToScreen(others[0]->GetPosition3D() + Vec3::up).xy();
        if (isFree(place)) game.Play(Hand::Rest(place));  // The character walks about and may be covered by buttons.
        game.Pass(0.5);
    }
    ScriptState::current().Run("require('lua.hints').Say('The well is deep', 9)");
    game.Play(Hand::Press(KeyCode::Return));  // While the chat is open, the hint is shown in another place.
    const auto covers = [](const char* part) {
        const auto place = [](const char* path) { return PlaceOnScreen(RectTransform::Of(*SceneObject::Find(path))); };
        return place("Chat/Offer").Overlaps(place(part));
    };
    EXPECT_FALSE(covers("Chat/Window"));
    game.TakePicture("offered");
    game.Play(Hand::Touch("Chat/Window/Close"));
    game.Frame();
    EXPECT_FALSE(covers("/Hint/Panel"));
    game.Play(Hand::Touch("Chat/Offer", 5));
    EXPECT_TRUE(Hand::Sees("Chat/Window/Contacts/Contact2"));
    game.TakePicture("taken");

    // New lines in the small panel reuse those of private messages, which have an icon.
    ScriptState::current().Run("for line = 1, 24 do require('lua.chat').Say('Good night') end");
    game.Pass(2);
    int icons = 0;
    for (const auto* each : SceneObject::Find("Chat/BottomPanel/View/Lines")->GetComponentsInChildren<UIImage>()) {
        ++icons;
        EXPECT_TRUE(!each->enabled() || each->activeSprite()) << "a white square in place of an icon";
    }
    EXPECT_GT(icons, 0);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

}  // namespace
}  // namespace client
