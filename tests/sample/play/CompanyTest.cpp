// Several players in one valley: logins, take-overs, and how their heroes appear to each other.
#include "client/actor/model/Actor.h"
#include "client/chat/service/ChatInterface.h"
#include "client/chat/service/ChatPlayer.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityManager.h"
#include "client/figures/stage/UIActorCamera.h"
#include "client/figures/stage/players/UIActorPlayer.h"
#include "client/frame/GameFrame.h"
#include "client/gui/controls/CSGUICoolDown.h"
#include "client/scene/MapHelper.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Scene.h"
#include "engine/input/Input.h"
#include "engine/lua/ScriptState.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/controls/InputField.h"
#include "tests/sample/play/ValleyGame.h"
#include "tests/sample/world/OtherPlayer.h"
#include "tests/sample/world/ValleyPlayer.h"

namespace client {
namespace {

using sample::Hand;

constexpr const char* hero = "Traveller";

const Creature* Find(const std::string& name) {
    for (auto& [handle, each] : EntityManager::Instance()->entities())
        if (each && each->entityName() == name) return each.get();
    return nullptr;
}
void SetOut(ValleyGame& game) {
    game.Play(Hand::Touch("Login/Panel/Enter"));
    game.Play(Hand::Touch("Heroes/Hero2"));
    game.Pass(1);
    game.Play(Hand::Touch("Heroes/Enter"));
}

// The server restarts twice, each time with the hero on another map.
TEST(SeveralPlayers, ServerRestartDuringTheFirstMapLoadStillBringsTheHero) {
    ValleyGame game;
    SetOut(game);
    const uint16_t port = game.valley->port();
    for (const int map : {2, 1}) {
        game.Play(Hand::See("MapLoadingScreen"));
        game.valley.reset();
        game.Play(Hand::Miss("MapLoadingScreen"));
        game.Pass(2);
        EXPECT_TRUE(TellsOfTrouble("/Hint/Panel/Text"));
        EXPECT_FALSE(Hand::Sees("Menu/Bag")) << "the bag is of no use without a hero";
        game.StartServer(port);
        game.valley->SetHome(map, {55, 52});
    }
    EXPECT_TRUE(game.Until([&] { return game.valley->IsHere(hero) && EntityManager::MainPlayer(); }, 60));
    EXPECT_EQ(Scenes::active().name(), "Village");
    game.Play(Hand::Touch("Menu/Bag"));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// The old map finishes loading while the client reconnects. The client must not report this: the server would think
// that the hero's new map has been loaded.
TEST(SeveralPlayers, MapFinishedDuringAReconnectIsNotReported) {
    ValleyGame game;
    SetOut(game);
    game.Play(Hand::See("MapLoadingScreen"));
    ScriptState::current().Run(R"(
        local Send = CS.SendNetPacket
        function CS.SendNetPacket(system, message, ...)
            Send(system, message, ...)
            if system ~= 200 or message ~= 5 then return end
            Lua.MessageInterface.SendMessage(GlobalEventType.ARPG_MAPLOAD_FINISH, {1, true, ""})
        end)");
    const uint16_t port = game.valley->port();
    game.valley.reset();
    game.StartServer(port);
    game.valley->SetHome(2, {55, 52});
    ASSERT_TRUE(game.Until([&] { return game.valley->IsHere(hero); }, 60));
    EXPECT_EQ(Scenes::active().name(), "Meadow");
}

TEST(SeveralPlayers, LongWaitForTheHeroOffersANewLogin) {
    ValleyGame game;
    game.Play(Hand::See("Login/Panel/Enter"));
    // The server never gets the message that the client is ready.
    ScriptState::current().Run(R"(
        local Send = CS.SendNetPacket
        function CS.SendNetPacket(system, message, ...)
            if system ~= 200 or message ~= 4 or isHeard then Send(system, message, ...) end
        end)");
    SetOut(game);
    game.Play(Hand::Miss("MapLoadingScreen"));
    game.Pass(5);
    EXPECT_FALSE(Hand::Sees("Goodbye/Panel"));
    game.Play(Hand::See("Goodbye/Panel", 20));
    game.TakePicture("Waits");
    game.valley->server().BreakConnections();
    game.Play(Hand::Miss("Goodbye/Panel", 2));
    game.Play(Hand::See("Goodbye/Panel", 30));
    game.Play(Hand::Touch("Goodbye/Panel/Stay"));
    game.Play(Hand::See("Login/Panel/Enter"));
    ScriptState::current().Run("isHeard = true");
    game.Play(Hand::Touch("Login/Panel/Enter"));
    EXPECT_TRUE(game.Until([] { return EntityManager::MainPlayer(); }, 30));
    game.Play(Hand::Touch("Menu/Bag"));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(SeveralPlayers, SkillsArrivingBeforeTheHeroChoiceDoNotBlockIt) {
    ValleyGame game;
    game.Play(Hand::Touch("Login/Panel/Enter"));
    game.Play(Hand::See("Heroes/Enter"));
    ScriptState::current().Run("OnRecvPacket(200, 10, 3, {101, 111, 112})");
    game.Pass(2);
    game.Play(Hand::Touch("Heroes/Enter", 5));
    EXPECT_TRUE(game.Until([&] { return game.valley->IsHere(hero); }, 30));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// A hero exists only once. When the player logs in on a second device, the first device returns to the login screen and
// says why. The player may then take the hero back, but the device must not do so by itself.
TEST(SeveralPlayers, LoginOnAnotherDeviceTakesTheHeroOver) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    ScriptState::current().Run("require('lua.travel').To(1, 62, 50)");
    game.Pass(4);
    const Vec2 place = EntityManager::MainPlayer()->GetPosition2D();
    game.Play(Hand::Touch("Menu/Settings"));
    // The hero gets a new potion, which would lead to a hint about the bag.
    ScriptState::current().Run("OnRecvPacket(200, 13, 3001, 1, 4, 1)");
    OtherPlayer tablet(game.valley->port());
    tablet.Enter(hero);
    game.Play(Hand::See("Login/Panel/Enter", 5));
    game.Pass(1);
    game.TakePicture("TakenOver");
    EXPECT_THAT(TextOf("Login/Panel/Message"), testing::HasSubstr("elsewhere"));
    EXPECT_FALSE(EntityManager::MainPlayer());
    // This event of a new connection can arrive after the scripts have ended the connection.
    MsgDispatcher::SendMessageDelay(GlobalEventType::SOCKET_COMMUNICATE, {nullptr, uint32_t(0)});
    game.Play(Hand::Press(KeyCode('m')));
    game.Pass(30);
    EXPECT_FALSE(Hand::Sees("AreaMap")) << "the map can't be opened outside of the game";
    EXPECT_FALSE(tablet.isSentAway()) << "the first device must not log in again by itself";
    EXPECT_TRUE(game.valley->IsHere(hero));
    EXPECT_LT(Distance(game.valley->BelongingsOf(hero).place, place), 1.5f);

    game.Play(Hand::Touch("Login/Panel/Enter"));
    ASSERT_TRUE(game.Until([] { return EntityManager::MainPlayer(); }, 20));
    EXPECT_TRUE(tablet.isSentAway());
    EXPECT_LT(Distance(EntityManager::MainPlayer()->GetPosition2D(), place), 1.5f);
    game.Pass(2);
    game.TakePicture("Back");
    game.Play(Hand::Touch("Menu/Bag"));

    // If only the connection broke, the client reconnects without a message.
    game.valley->server().BreakConnections();
    ASSERT_TRUE(game.Until([] { return !EntityManager::MainPlayer(); }, 20));
    ASSERT_TRUE(game.Until([] { return EntityManager::MainPlayer(); }, 20));
    EXPECT_FALSE(Hand::Sees("Login/Panel"));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(SeveralPlayers, LoginElsewhereIsReportedDuringTheHeroChoiceToo) {
    ValleyGame game;
    game.Play(Hand::Touch("Login/Panel/Enter"));
    game.Pass(0.15);
    game.Play(Hand::Rest(Input::mousePosition()));  // This double tap isn't meant for the hero in the same place.
    game.Play(Hand::See("Heroes/Enter"));
    ScriptState::current().Run("assert(require('lua.memory').hero == 1)");
    game.Pass(1);
    OtherPlayer tablet(game.valley->port());
    tablet.Enter(hero);
    game.Play(Hand::See("Login/Panel/Enter", 5));
    EXPECT_THAT(TextOf("Login/Panel/Message"), testing::HasSubstr("elsewhere"));
    // With an empty name, the player logs in as a new hero.
    SceneObject::Find("Login/Panel/Field")->GetComponent<InputField>()->SetText("");
    game.Play(sample::Evening::Login());
    EXPECT_TRUE(game.valley->IsHere("Traveller 2"));
    EXPECT_FALSE(tablet.isSentAway());
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(SeveralPlayers, NextPlayerOnADeviceInheritsNothing) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    const CountedPtr<ChatActorInfo> friendly = ChatActorInfo::Create();
    friendly->actorID = 7;
    const auto whisper = [&](const std::string& text) {
        game.Play(Hand::Press(KeyCode::Return));
        ChatInterface::Req_SendPrivateMsg(text, friendly.get(), 0, "");
        game.Pass(1);
        game.TakePicture(text);
    };
    whisper("mine");
    game.Play(Hand::Touch("Chat/Window/Channels/4"));  // the private channel
    game.Play(Hand::Press(KeyCode::Escape));           // takes the focus from the chat
    // He looks like the first hero of the choice, and wears a crown.
    ScriptState::current().Run("local all = require('lua.entities') all.hero.record:SetInt(5, 11) all.Grow(3)");
    game.Play(Hand::Press(KeyCode::C));
    game.Play(Hand::See("Portrait/Figure"));
    ScriptState::current().Run("UseSkill(4)");
    game.Pass(2);
    // He has just defeated the golem.
    ScriptState::current().Run("ToggleAutoPlay() OnRecvPacket(200, 25, 600, 9, 3)");
    const auto isCooling = [] {
        return SceneObject::Find("skillbar/Slot4")->GetComponent<CSGUICoolDown>()->IsCoolingDown();
    };
    EXPECT_TRUE(isCooling());
    game.Play(Hand::Press(KeyCode::Return));
    game.Play(Hand::Type("mine, too"));
    Input::Take({.kind = InputEvent::Composing, .text = "mine"});
    game.Pass(0.1);
    OtherPlayer tablet(game.valley->port());
    tablet.Enter(hero);
    game.Play(Hand::See("Login/Panel/Enter", 5));
    ScriptState::current().Run("require('lua.memory').name = nil");  // Somebody logs in without a name.
    game.Pass(9);
    game.valley->SetHomeFor("Boss");  // From now on, heroes and their foxes begin stronger than his.
    game.valley->SetHome(1, {60, 41});
    SceneObject::Find("Login/Panel/Field")->GetComponent<InputField>()->SetText("Ronja");
    game.Play(Hand::Touch("Login/Panel/Enter"));
    game.Play(Hand::Touch("Heroes/Hero3"));  // She chooses a hero of her own.
    game.Pass(1);
    game.TakePicture("chooses");
    EXPECT_FALSE(SceneObject::FindComponent<UIActorCamera>()->postProcessComponent->enabled())
        << "the picture is as dark at its edges as in his hero's window";
    for (const UIActorPlayer* figure : SceneObject::FindComponents<UIActorPlayer>())
        EXPECT_FALSE(figure->actor()->GetAttachmentRenderer(eBodyParts::HP_HAT)) << "his crown";
    game.Play(Hand::Touch("Heroes/Enter"));
    ASSERT_TRUE(game.Until([] { return EntityManager::MainPlayer(); }, 20));
    EXPECT_FALSE(Hand::Sees("Heroes/Enter"));
    EXPECT_FALSE(isCooling());
    EXPECT_TRUE(game.Until([] { return TextOf("/Hint/Panel/Text").starts_with("Elder Ming waits"); }, 20))
        << "she hasn't heard the elder's tale";
    EXPECT_FALSE(game.Until([] { return Hand::Sees("SystemMsgTip/PetPower/Panel"); }, 2)) << "her fox hasn't grown";
    EXPECT_FALSE(game.Until([] { return Hand::Sees("Farewell/Panel"); }, 7)) << "she hasn't defeated the golem";
    EXPECT_EQ(SceneObject::Find("BgMusic")->GetComponent<AudioSource>()->clip()->name(), "Village");
    ScriptState::current().Run("assert(not require('lua.orders').given.alone, 'her hero plays by himself')");
    const auto* icon = SceneObject::Find("skillbar/Slot1/Icon")->GetComponent<UIImage>();
    EXPECT_TRUE(game.Until([&] { return icon->activeSprite() && icon->activeSprite()->name() == "skill_117"; }, 2));
    whisper("hers");
    game.Play(Hand::Type("hello"));
    game.Play(Hand::Press(KeyCode::Return));
    EXPECT_EQ(SceneObject::Find("Chat/Window/Input/Field")->GetComponent<InputField>()->text(), "")
        << "she can speak without choosing a partner first";
    std::string lines;
    for (const auto* text : SceneObject::Find("Chat")->GetComponentsInChildren<AnyText>()) lines += text->text() + "\n";
    EXPECT_THAT(lines, testing::AllOf(testing::HasSubstr("hers"), testing::Not(testing::HasSubstr("mine"))));
    const auto* talk = ChatInterface::Instance()->FindTalk(friendly->actorID);
    ASSERT_TRUE(talk && talk->Count() == 1);
    EXPECT_EQ(static_cast<const ChatStruct&>(*(*talk)[0]).actorInfo()->actorID, ChatPlayer::Id());
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(SeveralPlayers, EmptyNameGetsAFreeDefaultName) {
    ValleyGame game;
    OtherPlayer first(game.valley->port());
    first.Enter(hero);
    ASSERT_TRUE(game.Until([&] { return game.valley->IsHere(hero); }, 5));
    game.Play(Hand::See("Login/Panel/Enter"));
    SceneObject::Find("Login/Panel/Field")->GetComponent<InputField>()->SetText("\u3000 \u00A0\u2003");
    game.Play(sample::Evening::Login());
    EXPECT_TRUE(game.valley->IsHere("Traveller 2"));
    EXPECT_TRUE(game.valley->IsHere(hero)) << "the first Traveller stays in the game";
    EXPECT_EQ(EntityManager::MainPlayer()->entityName(), "Traveller 2");
    EXPECT_EQ(TextOf("Status/Name"), "Traveller 2");
    EXPECT_GT(Distance(EntityManager::MainPlayer()->GetPosition2D(), Find(hero)->GetPosition2D()), 0.75f);
    EXPECT_THAT(ReadTextFile(game.folder / "data/valley.json"), testing::HasSubstr("Traveller 2"))
        << "the name is stored for the next start";
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(SeveralPlayers, EquipmentOfALevelUpIsVisibleToEverybody) {
    const ScratchFolder valley;
    ValleyGame game({}, Device::OffScreen(1280, 720), ValleyPlayer::Content(valley.path(), R"([
        {"kind": "Hero", "body": 11, "weapon": 1, "hp": 300, "speed": 3, "blow": 12, "round": [[60, 51]], "skills": [101]},
        {"kind": "Hero", "body": 12, "weapon": 4, "hp": 300, "speed": 3, "blow": 12, "round": [[60, 51]], "skills": [101]},
        {"name": "Straw man", "kind": "Monster", "id": 1, "boss": true, "body": 101, "hp": 1, "round": [[60, 52]]}])"));
    game.Play(sample::Evening::Login());
    OtherPlayer ronja(game.valley->port());
    ronja.Enter("Ronja");
    ASSERT_TRUE(game.Until([] { return Find("Ronja") && Find("Ronja")->hasActor(); }, 10));
    game.Pass(3);
    const auto isCrowned = [](const Creature& each) {
        return each.actor()->GetAttachmentRenderer(eBodyParts::HP_HAT) != nullptr;
    };
    EXPECT_FALSE(isCrowned(*Find("Ronja")));
    for (auto& [handle, each] : EntityManager::Instance()->entities())
        if (each && each->IsEntityOf(TYPE_MONSTER))
            ronja.Say(5, 2, uint16_t(101), handle, -1, -1, -1, -1, uint16_t(0), uint8_t(0), uint8_t(0));
    EXPECT_TRUE(game.Until([&] { return isCrowned(*Find("Ronja")); }, 10));
    EXPECT_FALSE(isCrowned(*EntityManager::MainPlayer()));
    ScriptState::current().Run("require('lua.entities').Grow(2)");
    EXPECT_TRUE(game.Until([&] { return isCrowned(*EntityManager::MainPlayer()); }, 10))
        << "the local player's hero gets a crown, too";
    game.TakePicture("Crowned");
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(SeveralPlayers, PlayerWhoStopsOutOfSightStandsAtTheRightPlace) {
    ValleyGame game;
    game.waitsForOthers = true;
    game.Play(sample::Evening::Login());
    OtherPlayer ann(game.valley->port());
    ann.Enter("Ann");
    ASSERT_TRUE(game.Until([] { return Find("Ann"); }, 10));
    const Vec2 behind = -GameFrame::mainMapCamera()->transform().forward().xz().normalized();
    Vec2 place = Find("Ann")->GetPosition2D();
    const auto walk = [&](float metres, double seconds) {
        ann.Walks(place, place + behind * metres);
        game.Pass(seconds);
    };
    // Lets Ann stop some metres further on. Returns how far from that place this client shows her soon afterwards.
    const auto stop = [&](float metres) {
        place += behind * metres;
        ann.Walks(place, place);
        const auto off = [&] { return Distance(Find("Ann")->GetPosition2D(), place); };
        game.Until([&] { return off() < 0.1f; }, 1);
        return off();
    };
    for (int i = 0; i < 4; ++i, place += behind * 3.4f) walk(14, 1);
    EXPECT_LT(stop(0.5f), 0.1f);
    ASSERT_GT(Find("Ann")->updateInterval(), 0.5f) << "Ann has to be out of sight, where she is updated rarely";
    for (int i = 0; i < 10; ++i) {
        game.Pass(1.1 + 0.1 * i);
        walk(2, 0.3);
        EXPECT_LT(stop(0.9f), 0.1f) << i;
    }
}

float NearestOther(const Creature& hero) {
    float nearest = 10;
    for (auto& [handle, each] : EntityManager::Instance()->entities())
        if (each && each.get() != &hero && (each->IsEntityOf(TYPE_OTHER_PLAYER) || each->IsEntityOf(TYPE_MAIN_PLAYER)))
            nearest = std::min(nearest, Distance(each->GetPosition2D(), hero.GetPosition2D()));
    return nearest;
}

TEST(SeveralPlayers, FriendsRideTheTrainTogetherAndStandApartAfterwards) {
    ValleyGame game;
    game.valley->SetHome(2, {91, 69});
    game.Play(sample::Evening::Login());
    const Vec2 platform{94, 71}, far{100, 105}, end{91, 70};
    std::map<std::string, OtherPlayer> friends;
    for (const char* name : {"Ann", "Ben"}) {
        OtherPlayer& each = friends.try_emplace(name, game.valley->port()).first->second;
        each.Enter(name);
        ASSERT_TRUE(game.Until([&] { return Find(name); }, 10));
        each.Walks(Find(name)->GetPosition2D(), platform);
    }
    game.Pass(12);  // the golem's cut-scene has to end first
    for (auto& [name, each] : friends) {
        constexpr int train = 3;
        each.Say(0, 27, train);
        game.Pass(2);
    }
    const auto comesTo = [&](const std::string& name, const Vec2& place, float near) {
        return game.Until([&] { return Distance(Find(name)->GetPosition2D(), place) < near; }, 20);
    };
    for (const auto& [name, each] : friends) EXPECT_TRUE(comesTo(name, far, 8)) << name << " rides round the pond";
    for (const auto& [name, each] : friends)
        EXPECT_TRUE(comesTo(name, end, 2.5f)) << name << " gets off at the station";
    ScriptState::current().Run("require('lua.travel').To(2, 94.5, 71.5)");
    game.Play(Hand::See("/Railway/Station/Ride"));
    game.Play(Hand::Miss("/Railway/Station/Ride"));
    game.Pass(1);
    game.TakePicture("GotOff");
    EXPECT_TRUE(comesTo(hero, end, 2.5f));
    for (const char* each : {"Ann", "Ben", hero}) EXPECT_GT(NearestOther(*Find(each)), 0.75f) << each;
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// The map sends heroes to villagers and to monsters by their names. No boar lives in the village, only the elder.
struct Friends : testing::TestWithParam<const char*> {};
INSTANTIATE_TEST_SUITE_P(SeveralPlayers, Friends, testing::Values("elder", "boar"));

TEST_P(Friends, WhoAreSentToTheSamePlaceStandApart) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    const auto visit = [&] {
        ScriptState::current().Run(
            fmt::format("require('lua.travel').To(1, 60.3, 66.3, require('base.texts').{})", GetParam()));
        game.Pass(8);
        return EntityManager::MainPlayer()->GetPosition2D();
    };
    const Vec2 home = EntityManager::MainPlayer()->GetPosition2D(), place = visit();
    ScriptState::current().Run(fmt::format("require('lua.travel').To(1, {}, {})", home.x, home.y));
    game.Pass(8);
    OtherPlayer ann(game.valley->port());
    ann.Enter("Ann");
    ASSERT_TRUE(game.Until([] { return Find("Ann"); }, 10));
    ann.Walks(Find("Ann")->GetPosition2D(), place);
    game.Pass(5);
    ann.Walks(place, place);
    EXPECT_LT(Distance(visit(), place), 2);
    game.TakePicture("Visit");
    EXPECT_GT(NearestOther(*EntityManager::MainPlayer()), 0.7f);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

void ExpectRoom(ValleyGame& game, const std::vector<std::string>& names, const Vec2& entry) {
    game.Pass(1);
    for (const std::string& name : names) {
        const Vec2 place = Find(name)->GetPosition2D();
        EXPECT_FALSE(Find(name)->IsDead());
        EXPECT_TRUE(MapHelper::CanMove(place.x, place.y)) << place.x << " " << place.y;
        EXPECT_LT(Distance(place, entry), 2.5f);
        EXPECT_GT(NearestOther(*Find(name)), 0.75f) << entry.x << " " << entry.y;
    }
}

// Tests every place where heroes appear on a map or revive.
TEST(SeveralPlayers, TenPlayersWhoArriveAtOnceStandApart) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    const std::vector<std::pair<int, std::vector<Vec2>>> entries{{1, {{62.4f, 54.6f}, {60, 41}}},
                                                                 {2, {{46, 49}, {50, 51}, {65, 100}, {91, 70}}}};
    for (const auto& [map, places] : entries) {
        ScriptState::current().Run(fmt::format("require('lua.travel').To({}, 50, 49)", map));
        ASSERT_TRUE(game.Until([map = map] { return Scenes::active().name() == (map == 1 ? "Village" : "Meadow"); }));
        ASSERT_TRUE(game.Until([] { return EntityManager::MainPlayer(); }));
        game.Pass(10);
        for (const Vec2& entry : places) {
            game.valley->SetHome(map, entry);
            std::list<OtherPlayer> all;
            std::vector<std::string> names;
            for (int i = 0; i < 10; ++i) {
                names.push_back(fmt::format("{} {} {}", map, entry.x, i));
                all.emplace_back(game.valley->port()).Enter(names.back());
            }
            ASSERT_TRUE(game.Until([&] { return std::ranges::all_of(names, Find); }, 10));
            ExpectRoom(game, names, entry);
            all.front().Say(9, 1, uint8_t(6), uint8_t(0), uint8_t(0), std::string("@fall"));
            game.Pass(9);
            ExpectRoom(game, names, entry);
            game.TakePicture(fmt::format("Ten{}", entry.x));
        }
    }
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

}  // namespace
}  // namespace client
