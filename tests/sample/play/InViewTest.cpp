// Compares the picture with what exists in the valley: friends, monsters and drops that a player should see are drawn,
// and nothing else is.
#include "client/actor/model/Actor.h"
#include "client/entity/control/FindCreature.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/looks/HUDModule.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/config/SceneDefault.h"
#include "client/frame/contracts/IMapCamera.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/hud/overhead/HUDComponent.h"
#include "engine/animation/Animator.h"
#include "engine/lua/ScriptState.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "sample/play/PeopleSeen.h"
#include "tests/sample/play/ValleyGame.h"
#include "tests/sample/world/OtherPlayer.h"
#include "tests/sample/world/ValleyPlayer.h"

namespace client {
namespace {

using sample::Hand;

// Nine monsters that stand still and die of a single blow, and a giant behind the hero that kills with one.
std::string People() {
    std::string people = R"([
        {"kind": "Hero", "body": 11, "weapon": 1, "hp": 300, "speed": 3, "blow": 12, "round": [[60, 51]], "skills": [101]},
        {"kind": "Hero", "body": 12, "weapon": 4, "hp": 300, "speed": 3, "blow": 12, "round": [[60, 51]], "skills": [101]},
        {"name": "Giant", "kind": "Monster", "id": 3, "scene": 2, "body": 103, "hp": 9000, "speed": 1, "blow": 900,
         "skills": [203], "round": [[50, 36]]})";
    const auto add = [&](int kind, const Vec2& place, const char* loot) {
        people += fmt::format(R"(, {{"name": "Beast", "kind": "Monster", "id": {}, "scene": 2, "body": {}, "hp": 1,
                                    "round": [[{}, {}]], "loot": [{}]}})",
                              kind, 100 + kind, place.x, place.y, loot);
    };
    for (int i = 0; i < 6; ++i)
        add(1, {52.5f + 1.5f * float(i), 60}, R"({"type": 1, "id": 1, "count": 12}, {"id": 2001})");
    for (int i = 0; i < 3; ++i) add(2, {53 + 2 * float(i), 63}, R"({"id": 2002}, {"id": 2003})");
    return people + "]";
}

// What the player sees at this moment.
class View {
public:
    // Returns whether the player has to see a creature at this place: it is in the picture, near, and nothing hides it.
    bool Reaches(const Vec3& place) const {
        const Vec3 from = eye_.transform().position(), way = place + Vec3::up * 0.4f - from, pixel = PixelOf(place);
        const Rect middle{60, 60, float(Render::screenWidth()) - 120, float(Render::screenHeight()) - 120};
        RaycastHit hit;
        return pixel.z > 0 && pixel.z < 30 && middle.Contains(pixel.xy()) &&
               !Physics::Raycast({from, way.normalized()}, way.length() - 0.8f, hit, ~(1 << SceneDefault::LAYER_ACTOR));
    }
    // Returns whether something is drawn there, in an area of this size above the ground.
    bool Shows(const Vec3& place, const Vec2& size) const {
        const Vec3 aside = eye_.transform().right() * (size.x / 2);
        const Vec3 low = PixelOf(place - aside), high = PixelOf(place + aside + Vec3::up * size.y);
        int all = 0, shown = 0;
        for (int y = int(low.y); y < int(high.y); ++y)
            for (int x = int(low.x); x < int(high.x); ++x, ++all)
                shown += drawn_[size_t(y * Render::screenWidth() + x)];
        return shown * 4 > all;
    }

private:
    Vec3 PixelOf(const Vec3& place) const { return eye_.WorldToScreen(place); }
    const std::vector<bool> drawn_ = sample::PeopleInPicture();
    const Camera& eye_ = *Camera::main();
};

struct Witness {
    const ScratchFolder folder;
    ValleyGame game{{}, Device::OffScreen(1280, 720), ValleyPlayer::Content(folder.path(), People())};
    std::deque<OtherPlayer> friends;
    std::set<std::string> faults;
    int seen = 0;  // how many creatures and drops were in view when the player last looked

    void Invite(int count) {
        for (int i = 0; i < count; ++i) {
            const std::string name = fmt::format("Friend {}", friends.size());
            friends.emplace_back(game.valley->port()).Enter(name);
        }
        game.Pass(2);
    }
    Creature* Named(const std::string& name) {
        for (const auto& [handle, each] : EntityManager::Instance()->entities())
            if (each && each->entityName() == name) return each.get();
        return nullptr;
    }
    Vec2 PlaceOf(size_t which) {
        const auto all = game.valley->Everybody();
        const std::string name = fmt::format("Friend {}", which);
        return std::ranges::find(all, name, [](const sample::Being& each) { return each.nature.name; })->place;
    }
    // Lets friends walk for some seconds. Like clients, they report their walk every second.
    void Send(const std::map<size_t, Vec2>& places, int seconds) {
        for (int second = 0; second < seconds; ++second) {
            for (const auto& [which, place] : places) friends[which].Walks(PlaceOf(which), place);
            game.Pass(1);
        }
    }
    // Lets a friend hit each monster beside him once.
    void LetHit(size_t which) {
        const Vec2 place = PlaceOf(which);
        for (const sample::Being& each : game.valley->Everybody()) {
            if (each.nature.kind != sample::Kind::Monster || Distance(each.place, place) > 3) continue;
            const Vec2 way = each.place - place;
            const auto heading = uint16_t(Heading({way.x, 0, way.y}) + 360);
            friends[which].Say(5, 2, uint16_t(101), each.handle, -1, -1, -1, -1, heading, uint8_t(0), uint8_t(0));
            game.Pass(1.5);
        }
    }

    static bool HasBody(const Creature& each) {
        const SceneObject* body = each.actor()->mainAsset();
        return body && body->activeInHierarchy();
    }
    static bool HasName(const Creature& each) {
        const HUDModule* signs = each.FindModule<HUDModule>();
        auto* sign = signs ? dynamic_cast<HUDComponent*>(signs->display()) : nullptr;
        return sign && sign->GetVisible() && !sign->GetComponentText("name")->text().empty();
    }
    static bool HasWeapon(const Creature& each) {
        const Renderer* weapon = each.actor()->GetAttachmentRenderer(eBodyParts::HP_RH);
        return weapon && weapon->activeAndEnabled();
    }
    // Returns whether the creature's own round shadow darkens it, as it does with scenery.
    static bool IsInItsOwnShadow(const Creature& each) {
        return std::ranges::any_of(each.sceneObject().GetComponentsInChildren<MeshRenderer>(), [](MeshRenderer* part) {
            return part->sharedMaterial()->shader()->name() == "Scene/Lit";
        });
    }
    void Look(const std::string& when) {
        game.TakePicture(when);
        const View view;
        seen = 0;
        const auto fault = [&](const Creature& each, const char* what) {
            faults.insert(fmt::format("{}: \"{}\" {}", when, each.entityName(), what));
        };
        std::set<int64_t> there;
        for (const sample::Being& being : game.valley->Everybody()) {
            there.insert(being.handle);
            const Creature* each = FindCreature(being.handle);
            if (!each) {
                if (being.isAlive()) faults.insert(fmt::format("{}: {} is missing", when, being.nature.name));
            } else if (view.Reaches(each->GetPosition3D())) {
                ++seen;
                if (!view.Shows(each->GetPosition3D(), {0.6f, 0.5f})) fault(*each, "isn't drawn");
            }
        }
        for (const auto& [handle, each] : EntityManager::Instance()->entities()) {
            if (!each) continue;
            if (each->IsEntityOf(TYPE_DROPBAG)) {
                if (!view.Reaches(each->GetPosition3D())) continue;
                ++seen;
                if (!view.Shows(each->GetPosition3D(), {0.3f, 0.3f})) fault(*each, "isn't drawn");
                if (IsInItsOwnShadow(*each)) fault(*each, "is dark");
            } else if (HasBody(*each)) {
                if (!there.contains(handle)) fault(*each, "doesn't exist");
                if (each->GetHUDEnable() && !HasName(*each)) fault(*each, "has no name");
                if (each->IsEntityOf(TYPE_OTHER_PLAYER) && !HasWeapon(*each)) fault(*each, "has no weapon");
            }
        }
    }
};

TEST(InView, FriendsMonstersAndDropsAreDrawnAtEachQuality) {
    Witness player;
    ValleyGame& game = player.game;
    const auto choose = [&](int tier) {
        ScriptState::current().Run(
            fmt::format("require('lua.memory').quality = {} require('lua.windows.settings').Apply()", tier));
        game.Pass(1.5);
    };
    game.valley->SetHome(2, {50, 51});
    game.Play(sample::Evening::Login());
    game.Pass(12);  // the golem's cut-scene has to end first
    player.Invite(5);
    std::map<size_t, Vec2> row;
    for (size_t i = 0; i < 5; ++i) row[i] = {55.5f + 1.2f * float(i), 56};
    player.Send(row, 4);
    for (const int tier : {1, 2, 3}) {
        choose(tier);
        player.Look(fmt::format("quality {}", tier));
        EXPECT_GE(player.seen, 10);
    }

    // A friend kills three monsters. Their loot lies there until somebody picks it up.
    player.Send({{0, {53.2f, 61.5f}}}, 4);
    player.LetHit(0);
    player.Send({{0, {55.5f, 56}}}, 5);
    player.Look("loot");

    // A friend dies behind the player, who turns round and sees him lie there.
    player.Send({{1, {50, 37.6f}}}, 7);
    player.LetHit(1);
    Creature& victim = *player.Named("Friend 1");
    EXPECT_TRUE(game.Until([&] { return victim.IsDead(); }, 20));
    EXPECT_FALSE(victim.IsVisible());
    MapCameraLocator::mapCamera()->SetXAxisValue(180);
    game.Pass(1);
    player.Look("turned");
    EXPECT_TRUE(victim.IsVisible());
    EXPECT_TRUE(victim.actor()->actorAnimator()->GetCurrentState(0).IsName("die"));

    // More friends come than the lowest quality draws. The others stay invisible, even if the settings change.
    MapCameraLocator::mapCamera()->SetXAxisValue(0);
    player.Invite(12);
    choose(2);
    choose(3);
    int bodies = 0;
    for (const auto& [handle, each] : EntityManager::Instance()->entities())
        bodies += each && each->IsEntityOf(TYPE_OTHER_PLAYER) && Witness::HasBody(*each);
    EXPECT_EQ(bodies, 10);

    // The end of a walk and the target are marked on the ground.
    Creature& hero = *EntityManager::MainPlayer();
    game.Play(Hand::Rest(Camera::main()->WorldToScreen(hero.GetPosition3D() + Vec3::right * 2.5f).xy()));
    game.Pass(0.1);
    EXPECT_TRUE(SceneObject::Find("Goal(Clone)"));
    hero.SetCurrentTarget(player.Named("Giant"), true);
    EXPECT_TRUE(PlayerAvatarControl::IsSelected(*player.Named("Giant")));
    EXPECT_THAT(player.faults, testing::IsEmpty());
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

}  // namespace
}  // namespace client
