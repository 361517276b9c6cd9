#include "sample/play/Evening.h"

#include "client/debug/console/BriskDebugTCP.h"
#include "client/entity/commands/CastSkillCommand.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityDefines.h"
#include "client/entity/world/EntityManager.h"
#include "engine/core/Errors.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace sample {

const std::vector<Evening::Scene>& Evening::scenes() {
    static const std::vector<Scene> all{
        {"Login", Login}, {"Village", Village}, {"Way", Way}, {"Fight", Fight},
        {"Ride", Ride},   {"Boss", Boss},       {"End", End},
    };
    return all;
}

using Scene = std::vector<Evening::Scene>::const_iterator;

static Sequence PlayScenes(Scene first, Scene end) {
    if (first != Evening::scenes().begin()) co_await Evening::Login();
    for (Scene scene = first; scene < end; ++scene) {
        LogInfo("automatic play: scene {}", scene->name);
        // The panels of the debug console cover buttons of the game, such as the one that closes the shop.
        if (client::BriskDebugTCP* console = client::BriskDebugTCP::Instance()) console->ShowOperateBtns(false);
        co_await scene->play();
    }
}

Sequence Evening::Play(const std::string& from, const std::string& until) {
    const std::vector<Scene>& all = scenes();
    auto named = [&](const std::string& name) {
        auto scene = std::find_if(all.begin(), all.end(), [&](const Scene& each) { return each.name == name; });
        if (scene == all.end()) throw BadArgument(fmt::format("there is no scene \"{}\" in the automatic play", name));
        return scene;
    };
    return PlayScenes(named(from), until.empty() ? all.end() : named(until));
}

Sequence Evening::Login() {
    co_await Hand::Touch("Login/Panel/Enter");
    co_await Hand::Touch("Heroes/Hero2");
    co_await Seconds(2);
    co_await Hand::Touch("Heroes/Enter");
    co_await Hand::See("skillbar");
    co_await Seconds(1);
    co_await Hand::Miss("MapLoadingScreen");
    co_await Seconds(2);
}

// Closes a window with the Escape key. While a text field has the focus, the first press only takes the focus away.
static Sequence CloseByKey(std::string window) {
    co_await Hand::Press(KeyCode::Escape);
    co_await Seconds(0.5f);
    if (Hand::Sees(window)) co_await Hand::Press(KeyCode::Escape);
    co_await Hand::Miss(window, 5);
}

// Sends the hero to a place in the area map's list, by its number. The map closes when the hero sets out.
Sequence Evening::GoTo(int place) {
    co_await Hand::Miss("MapLoadingScreen");  // no window opens while a map loads
    // Tries again and again, since a cut-scene closes the area map and keeps it closed.
    for (int tries = 0; tries < 20 && !Hand::Sees("AreaMap"); ++tries) {
        co_await Hand::Press(KeyCode('m'));
        co_await Seconds(2);
    }
    co_await Hand::Touch(fmt::format("AreaMap/View/List/Place{}", place));
    co_await Hand::Miss("AreaMap", 5);
}

// Writes in the chat, buys bread from the smith, and looks at the bag and the hero's window.
Sequence Evening::Village() {
    co_await Hand::Press(KeyCode::Return);
    co_await Hand::Type("Hello! #1");
    co_await Hand::Press(KeyCode::Return);
    co_await Seconds(5);
    co_await CloseByKey("Chat/Window");

    co_await GoTo(1);
    co_await Hand::Touch("Shop/Ware2/Buy");
    co_await Seconds(2);
    co_await Hand::Touch("Shop/Close");

    co_await Hand::Touch("Menu/Bag");
    co_await Seconds(2);
    co_await Hand::Swipe("Bag/List", {0, 160});
    co_await Seconds(1);
    co_await Hand::Touch("Bag/Close");
    co_await Hand::Touch("Menu/Hero");
    co_await Seconds(2);
    co_await Hand::Swipe("Portrait/Figure", {160, 0});
    co_await Seconds(1);
    co_await Hand::Touch("Portrait/Figure");
    co_await Seconds(2);
    co_await CloseByKey("Portrait/Panel");
}

// Walks through the gate to the meadow, where the golem is.
Sequence Evening::Way() {
    co_await GoTo(4);
    co_await Hand::See("MapLoadingScreen");
    co_await Hand::Miss("MapLoadingScreen");
    co_await Seconds(6);
}

static int LevelOfHero() {
    const client::Creature* hero = client::EntityManager::MainPlayer();
    return hero ? hero->GetAttrInt(client::actor_def::P_LEVEL) : 0;
}

// Lets the hero fight by himself until he is strong enough for the golem.
Sequence Evening::Fight() {
    co_await Hand::Touch("skillbar/Alone");
    co_await Seconds(35);
    for (int second = 0; second < 240 && LevelOfHero() < 3; ++second) co_await Seconds(1);
    co_await Hand::Touch("skillbar/Alone");
}

// Mounts the stag. Tries again and again, since a hero who has just died must revive first.
static Sequence GetOnTheStag() {
    auto rides = [] {
        const client::Creature* hero = client::EntityManager::MainPlayer();
        return hero && hero->GetAttrInt(client::actor_def::P_MOUNT) != 0;
    };
    for (int tries = 0; tries < 20 && !rides(); ++tries) {
        co_await Hand::Touch("Menu/Ride");
        co_await Seconds(3);
    }
}

// Takes the train round the pond, then rides the stag to the golem's hill.
Sequence Evening::Ride() {
    const char* ride = "/Railway/Station/Ride";
    for (int tries = 0; tries < 5 && !Hand::Sees(ride); ++tries) {  // tries again if a fight holds the hero up
        co_await GoTo(5);
        for (int wait = 0; wait < 25 && !Hand::Sees(ride); ++wait) co_await Seconds(1);
    }
    co_await Hand::See(ride, 1);
    co_await Hand::Miss(ride);
    co_await Seconds(1);
    co_await GetOnTheStag();
    co_await GoTo(3);
    co_await Seconds(12);
}

static const client::Creature* Golem() {
    for (auto& [handle, each] : client::EntityManager::Instance()->entities())
        if (each && each->IsEntityOf(client::TYPE_MONSTER) && !each->IsDead() &&
            !client::EntityDefines::IsCommonMonsterUnsafe(*each))
            return each.get();
    return nullptr;
}

// Returns true while the golem casts its leap, which shows a red ring around its target.
static bool Leaps(const client::Creature& golem) {
    constexpr int leap = 204;
    const client::CastSkillCommand* cast = golem.RunningSkillCommand();
    return cast && cast->SkillID() == leap;
}

// One round of the fight: attacks, uses the skills, and runs out of the ring when the golem leaps.
static Sequence FightByHand() {
    for (const KeyCode key : {KeyCode::Space, KeyCode::Alpha4, KeyCode::Space, KeyCode::Alpha3, KeyCode::Space,
                              KeyCode::Alpha2, KeyCode::Space, KeyCode::Alpha1}) {
        const client::Creature* golem = Golem();
        if (!golem) co_return;
        if (Leaps(*golem))
            co_await Hand::Press(KeyCode::S, 1.6f);
        else
            co_await Hand::Press(key, 0.2f);
    }
}

// Sends the hero to the golem's hill, first through the gate if he is back in the village.
static Sequence GoToTheGolem() {
    if (Scenes::active().name() == "Village") co_await Evening::Way();
    co_await Evening::GoTo(3);
}

// Waits until the golem's health bar shows that it is awake. Sets out anew every 30 seconds, in case the hero died on
// the way.
static Sequence MeetTheGolem() {
    const char* bar = "BossBar/Panel";
    for (int second = 1; second < 300 && !Hand::Sees(bar); ++second) {
        if (second % 30 == 0) co_await GoToTheGolem();
        co_await Seconds(1);
    }
    co_await Hand::See(bar, 1);
}

// Fights until the farewell window shows that the golem is dead. If the hero dies and revives far away, or leaves the
// meadow, he goes back to the golem.
Sequence Evening::Boss() {
    constexpr int maxSeconds = 1200;
    constexpr float near = 10;  // metres; farther away, the hero sees nobody to strike
    const char* farewell = "Farewell/Panel/Stay";
    const auto isNear = [] {
        const client::Creature *golem = Golem(), *hero = client::EntityManager::MainPlayer();
        return golem && hero && !hero->IsDead() && hero->Distance2D(*golem) < near;
    };
    co_await MeetTheGolem();
    for (const double end = Time::time() + maxSeconds; !Hand::Sees(farewell);) {
        if (Time::time() > end) throw Failure("the golem wasn't defeated in time");
        if (isNear()) {
            co_await FightByHand();
            continue;
        }
        for (int second = 0; second < 15 && !isNear() && !Hand::Sees(farewell); ++second) co_await Seconds(1);
        if (isNear() || Hand::Sees(farewell)) continue;
        co_await GoToTheGolem();
    }
    co_await Hand::Touch("Farewell/Panel/Stay");
}

Sequence Evening::End() {
    co_await Hand::Touch("Menu/Settings");
    co_await Hand::Touch("Settings/Quality2");
    co_await Seconds(2);
    co_await Hand::Touch("Settings/More");
    co_await Hand::Touch("Heat/Panel/Options/Preset");
    co_await Seconds(1);
    co_await Hand::Touch("Dropdown List/Item 1: 60%");
    co_await Seconds(2);
    co_await Hand::Touch("Heat/Panel/Close");
    co_await Hand::Touch("Settings/Leave");
    co_await Seconds(1);
    co_await Hand::Touch("Goodbye/Panel/Leave");
}

}  // namespace sample
