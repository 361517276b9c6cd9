// Notices on the screen during a fight: each kind has its place, clear of the others and of the fight.
#include "client/entity/creature/Creature.h"
#include "client/entity/looks/HUDModule.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/log/GameLogger.h"
#include "client/hud/notices/LevelTip.h"
#include "client/hud/notices/SystemMsgTipMult.h"
#include "client/hud/world/HUD3DComponent.h"
#include "engine/lua/ScriptState.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/events/EventSystem.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/TextMeshGraphic.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {
namespace {

using Places = std::map<std::string, std::vector<Rect>>;

// Returns the areas of a notice on the screen in pixels: those of its images, or of its texts if it has none.
std::vector<Rect> PlacesOf(const SceneObject& notice) {
    std::vector<Rect> places;
    const auto add = [&](const Graphic& part) { places.push_back(PlaceOnScreen(part.rectTransform())); };
    for (const UIImage* picture : notice.GetComponentsInChildren<UIImage>()) add(*picture);
    if (places.empty())
        for (const Text* words : notice.GetComponentsInChildren<Text>())
            if (!words->text().empty()) add(*words);
    return places;
}

Places Told() {
    Places told;
    const Transform& notices = SceneObject::Find("SystemMsgTip")->transform();
    for (int i = 0; i < notices.childCount(); ++i)
        told[notices.Child(i).name()] = PlacesOf(notices.Child(i).sceneObject());
    for (const char* path : {"Status", "minimap", "skillbar", "chant/Panel", "BossBar/Panel"})
        if (const SceneObject* part = SceneObject::Find(path)) told[path] = PlacesOf(*part);
    SceneObject* toast = SceneObject::Find("Toast(Clone)");
    // The toast counts once it has slid in.
    if (toast && RectTransform::Of(*toast).anchoredPosition().y == 0) told["Toast"] = PlacesOf(*toast);
    const Vec2 screen(float(Render::screen().width()), float(Render::screen().height()));
    told["the fight"] = {{screen.x / 2 - screen.y / 4, screen.y * 0.25f, screen.y / 2, screen.y / 3}};
    std::erase_if(told, [](const auto& kind) { return kind.second.empty(); });
    return told;
}

bool Overlap(const std::vector<Rect>& some, const std::vector<Rect>& others) {
    return std::any_of(some.begin(), some.end(), [&](const Rect& one) {
        return std::any_of(others.begin(), others.end(), [&](const Rect& other) { return one.Overlaps(other); });
    });
}

bool CoversItself(const std::vector<Rect>& lines) {
    for (size_t i = 1; i < lines.size(); ++i)
        if (Overlap({lines[i]}, {lines.begin(), lines.begin() + std::ptrdiff_t(i)})) return true;
    return false;
}

TEST(ScreenNotices, NoticesDoNotCoverEachOtherOrTheFight) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    SceneObject::Find("SystemMsgTip/Level")->GetComponent<LevelTip>()->AddTip("Traveller has reached level 2");
    for (const char* gain : {"Health +14", "Strength +2"})
        SceneObject::Find("SystemMsgTip/Gains")->GetComponent<SystemMsgTipMult>()->AddTip(gain, false);
    ScriptState::current().Run(R"(
        local notices = require "lua.notices"
        notices.Reward("Slime", nil, 140, 100)
        notices.Reward("Slime", nil, 170, 140)
        OnRecvPacket(200, 11, "Boar", 2, 200, 170)  -- his first deed of this evening
        notices.Arrive("the meadow")
        notices.Refuse(1)
        HoldAttack(true)  -- nobody is there to strike
        HoldAttack(false)
        for _, bar in ipairs {"BossBar", "chant"} do
            SceneObject.Find(bar):transform():Find("Panel"):sceneObject():SetActive(true)
        end)");
    std::set<std::string> kinds, covered;
    bool isToasted = false;
    for (const double end = game.now + 7; game.now < end; game.Frame()) {
        const Places told = Told();
        // Toasts and news appear in the same place, so the toast has to wait until the news have gone.
        if (!isToasted && game.now > end - 5 && !told.contains("News")) {
            GameLogger::ShowToastOnly("The recording was too short", 2);
            isToasted = true;
        }
        for (const char* lines : {"Deeds", "Warnings", "Hints"})
            if (told.contains(lines) && CoversItself(told.at(lines)))
                covered.insert(lines + std::string(" themselves"));
        for (auto one = told.begin(); one != told.end(); ++one) {
            kinds.insert(one->first);
            for (auto other = std::next(one); other != told.end(); ++other)
                if (Overlap(one->second, other->second)) covered.insert(one->first + " and " + other->first);
        }
        if (game.now > end - 6.5 && game.now < end - 6.4) game.TakePicture("notices");
        if (game.now > end - 3 && game.now < end - 2.9) game.TakePicture("toast");
        if (game.now > end - 1.5 && game.now < end - 1.4) game.TakePicture("level");
    }
    EXPECT_THAT(covered, testing::IsEmpty());
    EXPECT_GE(kinds.size(), 15u) << fmt::format("{}", fmt::join(kinds, ", "));
}

int TimesRead(const std::string& words) {
    const auto count = [&](const auto& all) {
        return int(std::count_if(all.begin(), all.end(), [&](auto* each) { return each->text() == words; }));
    };
    return count(SceneObject::FindComponents<Text>()) + count(SceneObject::FindComponents<TextMeshGraphic>());
}

// Repeated key presses must not queue up warnings: the golem's next move is announced at once.
TEST(ScreenNotices, LatestWarningIsShownAtOnceAndOnlyOnce) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    const std::string nobody = "Nobody is near enough to strike", ring = "The giant leaps: leave the red ring!";
    // The last of these keys casts a fireball.
    for (const KeyCode key : {KeyCode::Space, KeyCode::Space, KeyCode::Space, KeyCode::Alpha3})
        game.Play(sample::Hand::Press(key));
    // The server may also refuse the cast because there is no target.
    ScriptState::current().Run("require('lua.notices').Refuse(8)");
    game.Pass(0.2);
    EXPECT_EQ(TimesRead(nobody), 1);
    ScriptState::current().Run("Lua.GameInterface.SendPlayerWarning(require('base.texts').notices.leaps)");
    game.Pass(0.2);
    EXPECT_EQ(TimesRead(ring), 1);
    EXPECT_EQ(TimesRead(nobody), 0);
    game.Pass(3);
    EXPECT_EQ(TimesRead(ring), 0) << "the warning ends after the leap";
    ScriptState::current().Run("require('lua.hints').Say('The well is deep', 60)");
    for (int heals = 0; heals < 5; ++heals) game.Play(sample::Hand::Press(KeyCode::Alpha4, 0.2f));
    EXPECT_EQ(TimesRead("Not ready yet"), 1) << "the heal cools down";
    EXPECT_FALSE(Overlap(Told().at("Hints"), PlacesOf(*SceneObject::Find("/Hint/Panel"))));
    game.Pass(1.3);
    game.Play(sample::Hand::Press(KeyCode::Alpha4));  // right after the warning has disappeared
    game.Pass(1);
    EXPECT_EQ(TimesRead("Not ready yet"), 1) << "it appears again";
    game.Pass(2);
    EXPECT_EQ(TimesRead("Not ready yet"), 0);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// Returns how much wider a name is on the screen with the camera right before it than from nine metres away.
float GrowthOfNamesNearby() {
    for (const auto& [handle, each] : EntityManager::Instance()->entities()) {
        const HUDModule* signs = each ? each->FindModule<HUDModule>() : nullptr;
        const auto* sign = signs ? dynamic_cast<const HUD3DComponent*>(signs->display()) : nullptr;
        if (!sign) continue;
        const HUD3DBillboardForm& form = sign->m_HUD3DBillboardLateUpdateModule;
        return form.ScaleAt(1) / (form.ScaleAt(9) / 9);
    }
    return 0;
}

int NamesOfSlimes() {
    int shown = 0;
    for (const auto& [handle, each] : EntityManager::Instance()->entities()) {
        const bool isSlime = each && each->IsEntityOf(TYPE_MONSTER) && each->entityName() == "Slime";
        const Transform* name = isSlime ? each->sign().GetHUDComponentsTransform("name") : nullptr;
        shown += name && name->sceneObject().activeSelf();
    }
    return shown;
}

TEST(ScreenNotices, NamesOfMonstersAreHiddenDuringFights) {
    ValleyGame game;
    game.valley->SetHome(2, {50, 51});
    game.Play(sample::Evening::Login());
    game.Pass(14);  // Waits for the end of the golem's cut-scene.
    EXPECT_TRUE(game.Until([] { return NamesOfSlimes() > 1; }, 20));
    EXPECT_NEAR(GrowthOfNamesNearby(), 1, 0.1f);
    game.Play(sample::Hand::Touch("skillbar/Alone"));
    EXPECT_TRUE(game.Until([] { return EntityManager::MainPlayer()->IsNetworkStateBattle(); }, 20));
    game.Pass(0.5);
    EXPECT_EQ(NamesOfSlimes(), 0);
    // The server refuses a cast because the hero's fox has killed the target first.
    ScriptState::current().Run("require('lua.notices').Refuse(8)");
    game.Pass(0.2);
    EXPECT_EQ(TimesRead("Nobody is near enough to strike"), 0) << "monsters are near";
    game.Play(sample::Hand::Touch("skillbar/Alone"));
    ScriptState::current().Run("require('lua.travel').To(2, 43, 43)");
    EXPECT_TRUE(game.Until([] { return NamesOfSlimes() > 1; }, 60))
        << "the names return once the hero has left the monsters";
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// A monster that gets the golem's object from the pool afterwards has no banner and isn't held in place.
TEST(ScreenNotices, OnlyTheGolemIsAnnouncedByABanner) {
    ValleyGame game;
    game.valley->SetHome(2, {62, 96});
    game.Play(sample::Evening::Login());
    std::multiset<std::string> announced;
    bool isCovered = false;
    const auto watch = [&](double seconds) {
        std::string before;
        for (const double end = game.now + seconds; game.now < end; game.Frame()) {
            const SceneObject* window = SceneObject::Find("BossName(Clone)");
            const std::string now = window ? window->transform().Find("Name")->GetComponent<Text>()->text() : "";
            if (now != before && !now.empty()) announced.insert(now);
            isCovered |= !now.empty() && SceneObject::Find("uibossborn_1");
            before = now;
        }
    };
    watch(30);
    for (int times = 0; times < 2; ++times) {
        game.valley->server().BreakConnections();
        watch(15);
    }
    EXPECT_THAT(announced, testing::ElementsAre("Mossy golem"));
    EXPECT_FALSE(isCovered) << "the warning must not cover the banner";
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// Other content may put the giant on another map, where no cut-scene introduces it.
TEST(ScreenNotices, HeroCanMoveWhenABossAppearsWithoutACutScene) {
    ScratchFolder folder;
    fs::create_directory_symlink(fs::absolute("sample/content/config"), folder / "config");
    const std::string people = ReadTextFile("sample/content/people.json");
    WriteAtomically(
        folder / "people.json",
        ReplaceAll(ReplaceAll(people, R"("scene": 2, "body": 103)", R"("body": 103)"), "68, 107", "62, 44"));
    ValleyGame game({}, Device::OffScreen(1280, 720), folder / "people.json");
    game.Play(sample::Evening::Login());
    EXPECT_TRUE(game.Until([] { return SceneObject::Find("BossBar/Panel"); }, 20)) << "the boss bar appears";
    ScriptState::current().Run("require('lua.travel').To(1, 62, 64)");
    EXPECT_TRUE(game.Until([] { return Distance(EntityManager::MainPlayer()->GetPosition2D(), {62, 64}) < 1; }, 10));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// When the golem appears, its name is shown in place of its health bar. A player who went away meanwhile must see the
// health bar as soon as he comes back.
TEST(ScreenNotices, BossBarIsShownToAHeroWhoComesBack) {
    ValleyGame game;
    game.valley->SetHome(2, {62, 96});
    game.Play(sample::Evening::Login());
    const auto goTo = [&](const Vec2& place) {
        ScriptState::current().Run(fmt::format("require('lua.travel').To(2, {}, {})", place.x, place.y));
        return game.Until([&] { return Distance(EntityManager::MainPlayer()->GetPosition2D(), place) < 1; }, 10);
    };
    ASSERT_TRUE(game.Until([] { return SceneObject::Find("uibossborn_1"); }, 40));
    EXPECT_TRUE(goTo({62, 70}));
    game.Pass(8);
    EXPECT_FALSE(SceneObject::Find("BossBar/Panel"));
    EXPECT_TRUE(goTo({62, 96}));
    EXPECT_TRUE(game.Until([] { return SceneObject::Find("BossBar/Panel"); }, 1));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

}  // namespace
}  // namespace client
