// A creature in the valley as the server sees it: hero, villager, monster or pet.
#pragma once

#include "client/Common.h"
#include "engine/math/Vec.h"

namespace sample {

using engine::Vec2;

// Types of creatures, with the client's numbers. `Hero` is played by a client, `Player` is a villager that clients show
// as another player. A pet is controlled by its owner's client, which sends its moves and skills to the server as it
// does for the hero.
enum class Kind { Player = 0, Monster = 1, Npc = 2, Pet = 4, Gate = 9, Plant = 12, Hero = 20 };
BOOST_DESCRIBE_ENUM(Kind, Player, Monster, Npc, Pet, Gate, Plant, Hero)

// An item that a monster may drop. A boss's loot goes to everybody who has fought it.
struct Loot {
    static constexpr int money = 1;   // the `type` of coins
    int type = 0, id = 0, count = 1;  // type and id as for awards in sample/content/lua/config.lua
    int chance = 100;                 // percent; always 100 for a boss
    // the key in GameWorld::Belongings::things
    int thing() const { return type == money ? 0 : id; }
    BOOST_DESCRIBE_CLASS(Loot, (), (type, id, count, chance), (), ())
};

struct Ware {
    int id = 0, price = 0;
    BOOST_DESCRIBE_CLASS(Ware, (), (id, price), (), ())
};

// What an item is good for, see sample/content/things.json. An item that neither heals nor can be worn can only be
// sold.
struct Thing {
    int id = 0;
    int worth = 0;               // what the smith pays for it; 0: the smith doesn't buy it
    int heals = 0;               // health that it restores when eaten or drunk
    int weapon = 0, shield = 0;  // models in the wearer's hands
    int hp = 0, blow = 0;        // added to the wearer's health and damage
    bool isWorn() const { return weapon != 0 || shield != 0; }
    BOOST_DESCRIBE_CLASS(Thing, (), (id, worth, heals, weapon, shield, hp, blow), (), ())
};

// The properties of a creature, see sample/content/people.json.
struct Nature {
    std::string name;
    Kind kind = Kind::Npc;
    int id = 0, scene = 1, body = 1, weapon = 0, level = 1;
    int64_t hp = 100;
    float speed = 1.4f;                // metres a second
    std::vector<Vec2> round;           // places that it walks to in turn
    int count = 1;                     // number of such creatures; each starts at another place of `round`
    int blow = 0;                      // damage of a normal attack
    int hpALevel = 0, blowALevel = 0;  // added to `hp` and `blow` with each level
    bool boss = false;                 // has its own health bar on the screen; its defeat is announced to all players
    std::vector<int> skills;           // empty: it never fights
    int sign = 0;                      // where its overhead display is drawn: 0 on the screen, 1 in the world
    std::vector<std::string> says;     // its lines, spoken in turn; {name} is replaced by the listener's name
    std::vector<std::string> thanks;   // its lines for heroes who have defeated a boss
    std::vector<Loot> loot;
    std::vector<Ware> sells;
    BOOST_DESCRIBE_CLASS(Nature, (),
                         (name, kind, id, scene, body, weapon, level, hp, speed, round, count, blow, hpALevel,
                          blowALevel, boss, skills, sign, says, thanks, loot, sells),
                         (), ())
};

struct Buff {
    int id = 0, blow = 0;  // `blow` is added to the creature's damage
    double until = 0;      // game time at which the buff ends
};

struct Being {
    Nature nature;
    int64_t handle = 0, hp = 0;
    Vec2 place = {}, goal = {};
    Vec2 start = {};         // the position that its client reported last
    double toldUntil = 0;    // the game time up to which its client has reported its movement
    double arrives = 0;      // the game time at which it reaches the end of the way that its client reported
    float formerSpeed = 0;   // its speed before the last change
    double formerUntil = 0;  // the game time until which its client may still move it at `formerSpeed`
    float heading = 0;       // degrees
    float rest = 0;          // seconds until it acts again or, if it is dead, revives
    size_t next = 0;         // index in `nature.round` of the place that it walks to
    int64_t enemy = 0;
    int64_t master = 0;           // owner of a pet; 0: it has no owner
    int mount = 0;                // model of the mount; 0: it isn't mounted
    int shield = 0;               // model in its left hand
    double fightsUntil = 0;       // heroes: end of the fight, some seconds after the last hit; 0: no fight
    double dazedUntil = 0;        // end of a stun; until then heroes can't walk, and monsters do nothing
    std::map<int, double> ready;  // by skill: end of its cooldown
    int gathers = 0;              // the skill that it is charging; 0: it charges no skill
    double gathersUntil = 0;      // the latest time at which the charged skill can be released
    float hurtFor = 0;            // seconds since it last regenerated health
    std::vector<Buff> buffs;      // at most one with each id
    bool isOnTrain = false;       // set until the hero walks or attacks; only the client knows when the train arrives
    std::optional<Vec2> restsAt;  // where a hero rests, spared by monsters, until the next step or attack
    double castsUntil = 0;        // monsters: game time until which they stand still to finish a skill
    std::set<int64_t> strikers;   // monsters: the heroes who get credit for the kill, by `person`
    bool fails = false;           // its update has thrown an exception, and isn't called any more

    // Returns the number that identifies it in the chat: for heroes the same at every visit, for all others the handle.
    int64_t person() const { return nature.kind == Kind::Hero ? nature.id : handle; }
    bool isHuman() const {
        return nature.kind == Kind::Npc || nature.kind == Kind::Player || nature.kind == Kind::Hero;
    }
    bool isWalking() const { return goal != place; }
    void StandAt(const Vec2& at) { place = goal = start = at; }
    bool isAlive() const { return hp > 0; }
    bool canBeHit() const { return isAlive() && !isOnTrain && !restsAt; }
    bool isBoss() const { return nature.boss; }
    int blow() const {
        int sum = nature.blow;
        for (const Buff& buff : buffs) sum += buff.blow;
        return std::max(sum, 0);
    }
};

}  // namespace sample
