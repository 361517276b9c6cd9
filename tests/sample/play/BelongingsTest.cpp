// What the hero buys belongs to him: he can use it, it shows on his model, it is still there at his next visit, and he
// can sell it.
#include "client/actor/model/Actor.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "engine/lua/ScriptState.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/ScrollRect.h"
#include "engine/ui/text/Text.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {
namespace {

using sample::Hand;

struct Belongings : testing::Test {
    std::optional<ValleyGame> game;

    void SetUp() override {
        game.emplace();
        game->BeginBesideTheSmith();
        game->Play(sample::Evening::Login());
    }
    auto Own() { return game->valley->BelongingsOf("Traveller"); }
    int64_t Coins() { return Own().things.at(0); }
    void Buy(int ware) {
        const int64_t before = Coins();
        game->Play(Hand::Touch(fmt::format("Shop/Ware{}/Buy", ware)));
        ASSERT_TRUE(game->Until([&] { return Coins() < before; }, 5));
    }
    bool GoTo(const Vec2& place) {
        ScriptState::current().Run(fmt::format("require('lua.travel').To(1, {}, {})", place.x, place.y));
        return game->Until([&] { return Distance(EntityManager::MainPlayer()->GetPosition2D(), place) < 1; }, 10);
    }
    // Returns the name of the object in this hand of the hero; empty while it is loading.
    static std::string Holds(eBodyParts hand) {
        const Creature* hero = EntityManager::MainPlayer();
        const Renderer* held = hero && hero->actor() ? hero->actor()->GetAttachmentRenderer(hand) : nullptr;
        return held ? held->name().substr(0, held->name().find('(')) : "";
    }
};

TEST_F(Belongings, BoughtSwordCanBeWornIsKeptAndCanBeSold) {
    ASSERT_TRUE(game->Until([] { return Holds(eBodyParts::HP_RH) == "Spear"; }, 20));
    Buy(4);
    const auto isGrey = [](int ware) {
        const SceneObject* icon = SceneObject::Find(fmt::format("Shop/Ware{}/Icon", ware));
        const Material* look = icon->GetComponent<Graphic>()->material();
        return look && look->shader()->name() == "Interface/Grey";
    };
    EXPECT_TRUE(game->Until([&] { return isGrey(3); }, 5)) << "wares that have become too expensive turn grey";
    EXPECT_FALSE(isGrey(1));
    game->TakePicture("shop");
    game->Play(Hand::Touch("Menu/Bag"));
    game->Play(Hand::Touch("Bag/Chosen/Use"));
    EXPECT_TRUE(game->Until([] { return Holds(eBodyParts::HP_RH) == "Sword"; }, 20));
    game->Pass(1);
    game->TakePicture("sword");

    const uint16_t port = game->valley->port();
    game->valley.reset();
    game->Pass(1);
    game->StartServer(port);
    game->BeginBesideTheSmith();
    ASSERT_TRUE(game->Until([&] { return !game->valley->IsHere("Traveller"); }));
    ASSERT_TRUE(game->Until([&] { return game->valley->IsHere("Traveller"); }));
    EXPECT_TRUE(game->Until([] { return Holds(eBodyParts::HP_RH) == "Sword"; }, 20))
        << "the sword is kept across a server restart";

    game->Play(Hand::Touch("Menu/Bag"));
    const int64_t before = Coins();
    game->Play(Hand::Touch("Bag/Chosen/Sell"));
    EXPECT_TRUE(game->Until([&] { return Coins() > before; }, 5));
    EXPECT_FALSE(Own().things.contains(3004));
    EXPECT_TRUE(game->Until([] { return Holds(eBodyParts::HP_RH) == "Spear"; }, 20))
        << "he holds his own spear again after the sale";
    game->TakePicture("sold");
    EXPECT_THAT(game->errors, testing::IsEmpty());
}

TEST_F(Belongings, ShopClosesWhenTheHeroLeavesAndReopensByATap) {
    game->Play(Hand::Touch("Shop/Close"));
    game->Play(Hand::Miss("Shop/Close"));
    const auto tapSmith = [&] {
        for (auto& [handle, each] : EntityManager::Instance()->entities())
            if (each && each->entityName().ends_with("Bram the smith"))
                return game->Play(Hand::Rest(
                    MapCameraLocator::mainMapCamera()->WorldToScreen(each->GetPosition3D() + Vec3::up).xy()));
    };
    // another character may walk into the way of a tap
    for (int tries = 0; tries < 20 && !Hand::Sees("Shop/Close"); ++tries) {
        tapSmith();
        game->Pass(0.5);
    }
    EXPECT_TRUE(Hand::Sees("Shop/Close"));
    ASSERT_TRUE(GoTo({62, 56}));
    EXPECT_TRUE(game->Until([] { return !Hand::Sees("Shop/Close"); }, 2));
    tapSmith();
    game->Pass(0.3);
    EXPECT_FALSE(Hand::Sees("Shop/Close")) << "the hero has to walk there first";
    EXPECT_THAT(game->errors, testing::IsEmpty());
}

TEST_F(Belongings, ShopOpensWithoutTakingTheFocusFromTheChat) {
    game->Play(Hand::Touch("Shop/Close"));
    game->Play(Hand::Press(KeyCode::Return));
    game->Play(Hand::Type("hello"));
    const Vec2 shop = EntityManager::MainPlayer()->GetPosition2D();
    ASSERT_TRUE(GoTo({62, 56}) && GoTo(shop));
    EXPECT_TRUE(game->Until([] { return Hand::Sees("Shop/Close"); }, 5));
    game->TakePicture("writes");
    const auto* field = SceneObject::Find("Chat/Window/Input/Field")->GetComponent<InputField>();
    EXPECT_TRUE(field->isFocused());
    EXPECT_EQ(field->text(), "hello");
    // The player has sent the hero to the smith by the map, and writes while he walks.
    for (const bool isSent : {false, true}) {
        if (isSent) game->Play(Hand::Press(KeyCode::Return));
        ScriptState::current().Run("require('lua.travel').To(1, 56.9, 64.3, require('base.texts').smith)");
        game->Pass(4);
        EXPECT_TRUE(field->isFocused()) << "the line is sent: " << isSent;
    }
    game->Play(Hand::Press(KeyCode::Escape));  // The first press ends the text input.
    game->Play(Hand::Press(KeyCode::Escape));  // The second press closes the chat, which lies in front of the shop.
    EXPECT_FALSE(Hand::Sees("Chat/Window"));
    EXPECT_TRUE(Hand::Sees("Shop/Close"));
    game->Play(Hand::Press(KeyCode::Escape));
    EXPECT_TRUE(game->Until([] { return !Hand::Sees("Shop/Close"); }, 2));
    EXPECT_THAT(game->errors, testing::IsEmpty());
}

TEST_F(Belongings, PotionIsUsedUpAndAShieldRaisesTheHealth) {
    const auto health = [] { return EntityManager::MainPlayer()->HPRatio(); };
    EXPECT_EQ(health(), 1);
    Buy(3);
    game->Play(Hand::Touch("Menu/Bag"));
    game->Play(Hand::Touch("Bag/Chosen/Use"));
    EXPECT_TRUE(game->Until([] { return Holds(eBodyParts::HP_LH) == "Shield"; }, 20));
    EXPECT_EQ(Holds(eBodyParts::HP_RH), "Spear") << "the spear stays in the other hand";
    EXPECT_LT(health(), 1) << "the shield raises the maximum health";
    game->TakePicture("shield");

    game->Play(Hand::Touch("Bag/Close"));
    Buy(1);
    game->Play(Hand::Touch("Menu/Bag"));  // The bag selects the newest item.
    game->Play(Hand::Touch("Bag/Chosen/Use"));
    EXPECT_TRUE(game->Until([&] { return health() == 1; }, 5));
    EXPECT_FALSE(Own().things.contains(3001));
    EXPECT_TRUE(game->Until([] { return !Hand::Sees("Bag/Chosen/Use"); }, 5))
        << "a second tap would take the shield off";
    game->TakePicture("well");
    EXPECT_THAT(game->errors, testing::IsEmpty());
}

// While the connection stalls, players press a button again.
TEST_F(Belongings, RepeatedPressesBuyAndSellOnce) {
    const auto press = [&](const char* window, const char* button) {
        ScriptState::current().Run(
            fmt::format("local it = require 'lua.windows.{}' for i = 1, 4 do it:{}() end", window, button));
        EXPECT_EQ(TextOf(fmt::format("{}/Message", window[0] == 's' ? "Shop" : "Bag")), "One moment...");
        game->Pass(0.5);
    };
    press("shop", "OnBuy2");
    press("shop", "OnBuy2");
    EXPECT_EQ(Own().things, (std::map<int, int64_t>{{0, Coins()}, {3002, 2}}));
    EXPECT_EQ(TextOf("Shop/Message"), "Yours now: Warm bread");
    press("shop", "OnBuy3");
    game->Play(Hand::Touch("Menu/Bag"));
    game->Pass(0.5);
    press("bag", "OnUse");
    EXPECT_EQ(Own().worn, std::vector{3003});
    EXPECT_EQ(TextOf("Bag/Message"), "") << "putting things on has no answer";
    press("bag", "OnSell");
    EXPECT_EQ(Own().things, (std::map<int, int64_t>{{0, Coins()}, {3002, 2}}));
    ScriptState::current().Run(R"(
        local bag, shop = require "lua.windows.bag", require "lua.windows.shop"
        bag:Choose(1) bag:OnSell() shop:OnBuy2())");
    game->Pass(0.5);
    EXPECT_EQ(TextOf("Shop/Message"), "Sold: Warm bread");
    EXPECT_EQ(TextOf("Bag/Message"), "");
    ScriptState::current().Run("for i = 1, 2 do require('lua.windows.menu').OnRide() end");
    game->Pass(0.5);
    EXPECT_TRUE(EntityManager::MainPlayer()->IsRiding());
    EXPECT_THAT(game->errors, testing::IsEmpty());
}

// The server checks that a thing exists. Its name is in the scripts.
TEST_F(Belongings, ThingWithoutANameIsLogged) {
    std::string log;
    const int listener = Log::AddListener([&](const std::string& message, auto&&...) { log += message; });
    ScriptState::current().Run("require('lua.things').Own(3999, 1, 4, 0)");
    Log::RemoveListener(listener);
    EXPECT_THAT(log, testing::HasSubstr("lua/config.lua has no item 3999"));
}

TEST_F(Belongings, BagKeepsItsScrollPositionWhenThingsArrive) {
    // With these items the bag's list is long enough to scroll.
    ScriptState::current().Run("for id = 2001, 2003 do require('lua.things').Own(id, 1, 4, 0) end");
    game->Play(Hand::Touch("Menu/Bag"));
    game->Play(Hand::Swipe("Bag/List", {0, 260}));
    game->Pass(2);
    const RectTransform& content = *SceneObject::Find("Bag/List")->GetComponent<ScrollRect>()->content;
    const float place = content.anchoredPosition().y;
    ASSERT_GT(place, 100);
    const auto run = [&](const char* script) {
        ScriptState::current().Run(fmt::format("local things = require 'lua.things' {}", script));
        game->Pass(0.2);
        return content.anchoredPosition().y - place;
    };
    EXPECT_NEAR(run("things.Own(0, 300, 0, 0)"), 0, 0.1f);
    EXPECT_NEAR(run("things.Own(3001, 1, 4, 1)"), 66, 0.1f) << "the list moves along with the new row above";
    EXPECT_NEAR(run("things.Own(3001, 0, 4, 1)"), 0, 0.1f);
    EXPECT_THAT(game->errors, testing::IsEmpty());
}

// While the client is away, the server may change the hero's belongings. It may also send items that the client's
// scripts don't know.
TEST_F(Belongings, ReconnectedClientGetsItsBelongingsAnew) {
    Buy(2);
    ScriptState::current().Run("require('lua.things').Own(2001, 1, 4, 0) require('lua.things').Own(4001, 1, 4, 0)");
    game->Play(Hand::Touch("Menu/Bag"));
    EXPECT_EQ(TextOf("Bag/Chosen/Name"), "?");
    ScriptState::current().Run(R"(  -- this request is lost with the connection
        local Send = CS.SendNetPacket
        CS.SendNetPacket = function() end
        require("lua.windows.menu").OnRide()
        CS.SendNetPacket = Send)");
    game->valley->server().BreakConnections();
    ASSERT_TRUE(game->Until([] { return !EntityManager::MainPlayer(); }, 20));
    ASSERT_TRUE(game->Until([] { return EntityManager::MainPlayer(); }, 20));
    EXPECT_FALSE(Hand::Sees("Menu/New")) << "nothing in the bag counts as new";
    game->Play(Hand::Touch("Menu/Bag"));
    EXPECT_EQ(TextOf("Bag/Chosen/Name"), "Warm bread");
    ScriptState::current().Run("require('lua.windows.menu').OnRide()");
    EXPECT_TRUE(game->Until([] { return EntityManager::MainPlayer()->IsRiding(); }, 5));
    EXPECT_THAT(game->errors, testing::IsEmpty());
}

TEST_F(Belongings, WindowsOpenedAndClosedQuicklyStayConsistent) {
    const auto sees = [&](const char* window, const char* script) {
        ScriptState::current().Run(
            fmt::format("local windows, shop, settings = require 'lua.windows', require "
                        "'lua.windows.shop', require 'lua.windows.settings' {}",
                        script));
        game->Pass(1);
        return Hand::Sees(window);
    };
    const int64_t coins = Coins();
    EXPECT_FALSE(sees("Shop/Close", "local old = shop.window windows.Close 'Shop' old:InvokeChildButtonOnClick(8)"));
    EXPECT_EQ(Coins(), coins) << "a shop that is closing sells nothing";
    EXPECT_TRUE(sees("Settings/Close", "windows.Open 'Settings'"));
    EXPECT_FALSE(
        sees("Settings/Close", "local old = settings.window windows.Close 'Settings' old:InvokeChildButtonOnClick(8)"));
    EXPECT_FALSE(sees("AreaMap", "ToggleMap() ToggleMap()")) << "the second toggle comes while the map still loads";
    EXPECT_TRUE(sees("Settings/Close", "ToggleMap() ToggleSettings()"));
    EXPECT_FALSE(Hand::Sees("AreaMap")) << "the map closes, since both windows lie in the middle";
    EXPECT_FALSE(sees("Settings/Close", "WriteInChat()"));
    ScriptState::current().Run("require('lua.chat').Close()");
    EXPECT_TRUE(sees("Heat/Panel", "windows.Open 'Settings' windows.Open 'Heat' windows.Open 'Heat'"));
    EXPECT_FALSE(sees("Heat/Panel", "windows.Close 'Settings'")) << "it closes with the settings, where it was opened";
    EXPECT_TRUE(sees("Heat/Panel", "windows.Open 'Settings' windows.Open 'Heat'"));
    game->Play(Hand::Press(KeyCode::Escape));
    EXPECT_FALSE(sees("Heat/Panel", ""));
    EXPECT_TRUE(Hand::Sees("Settings/Close")) << "Escape closes only the window in front";
    game->Play(Hand::Press(KeyCode::Escape));
    EXPECT_FALSE(sees("Settings/Close", ""));
    for (const char* seller : {"Bram", "Mara"}) {
        EXPECT_TRUE(sees("Shop/Close", fmt::format("shop.Offer('{}', 0, {{}})", seller).c_str()));
        EXPECT_EQ(TextOf("Shop/Title"), seller);
    }
    EXPECT_FALSE(sees("Shop/Close", "require('lua.chat').TalkTo(5, 'Mara')"));
    game->Play(Hand::Press(KeyCode::Escape));  // Ends the text input, as a tap on the smith does.
    EXPECT_TRUE(sees("Shop/Close", "shop.Offer('Bram', 1, {})"));
    EXPECT_FALSE(Hand::Sees("Chat/Window")) << "the chat would cover the wares";
    EXPECT_THAT(game->errors, testing::IsEmpty());
}

}  // namespace
}  // namespace client
