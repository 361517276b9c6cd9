// Somebody in the valley as the server knows him: hero, villager or monster.
#pragma once

#include "client/Common.h"
#include "engine/math/Vec.h"

namespace sample {

using engine::Vec2;

// The clients' numbers. A pet thinks in its owner's client, which asks for its walks and casts as for the hero's.
enum class Kind { Player = 0, Monster = 1, Npc = 2, Pet = 4, Gate = 9, Plant = 12, Hero = 20 };
BOOST_DESCRIBE_ENUM(Kind, Player, Monster, Npc, Pet, Gate, Plant, Hero)

// What somebody may leave behind.
struct Loot {
    int type = 0, id = 0, count = 1;  // as the scripts know awards: sample/content/lua/config.lua
    int chance = 100;                 // percent
    BOOST_DESCRIBE_CLASS(Loot, (), (type, id, count, chance), (), ())
};

struct Ware {
    int id = 0, price = 0;
    BOOST_DESCRIBE_CLASS(Ware, (), (id, price), (), ())
};

// What somebody can do with a thing of his, see sample/content/things.json. What is neither swallowed nor worn can only
// be sold.
struct Thing {
    int id = 0;
    int worth = 0;               // what the smith pays for it; 0: he doesn't want it
    int heals = 0;               // who swallows it
    int weapon = 0, shield = 0;  // what is seen in the hands of who wears it
    int hp = 0, blow = 0;        // and what it adds to his own
    bool isWorn() const { return weapon != 0 || shield != 0; }
    BOOST_DESCRIBE_CLASS(Thing, (), (id, worth, heals, weapon, shield, hp, blow), (), ())
};

// What people write about a being, see sample/content/people.json.
struct Nature {
    std::string name;
    Kind kind = Kind::Npc;
    int id = 0, scene = 1, body = 1, weapon = 0, level = 1;
    int64_t hp = 100;
    float speed = 1.4f;                // metres a second
    std::vector<Vec2> round;           // where it goes, one place after the other
    int count = 1;                     // so many of them, each around another place of the round
    int blow = 0;                      // what a plain blow of its takes
    int hpALevel = 0, blowALevel = 0;  // what it grows by
    bool boss = false;                 // everybody hears who defeats it, and sees how strong it still is
    std::vector<int> skills;           // who has none never fights
    int sign = 0;                      // over its head: 0 on the screen, 1 in the world
    std::vector<std::string> says;     // in turn; {name} is whom it is for
    std::vector<std::string> thanks;   // instead, to who has defeated a boss
    std::vector<Loot> loot;
    std::vector<Ware> sells;
    BOOST_DESCRIBE_CLASS(Nature, (),
                         (name, kind, id, scene, body, weapon, level, hp, speed, round, count, blow, hpALevel,
                          blowALevel, boss, skills, sign, says, thanks, loot, sells),
                         (), ())
};

struct Buff {
    int id = 0, blow = 0;  // what it adds to his own blow
    double until = 0;
};

struct Being {
    Nature nature;
    int64_t handle = 0, hp = 0;
    Vec2 place = {}, goal = {};
    Vec2 start = {};       // of the way that it walks, as far as its client has told
    double toldUntil = 0;  // the game time up to which its client has reported its movement
    float heading = 0;     // degrees
    float rest = 0;        // seconds until it does something again
    size_t next = 0;       // of its round
    int64_t enemy = 0;
    int64_t master = 0;           // whom it goes with
    int mount = 0;                // the body that carries it
    int shield = 0;               // in its left hand
    double fightsUntil = 0;       // of heroes: for a while after each blow
    double dazedUntil = 0;        // neither walks nor strikes
    std::map<int, double> ready;  // when each skill has cooled down
    int gathers = 0;              // the skill that he collects his strength for,
    double gathersUntil = 0;      // until this time at the latest
    float hurtFor = 0;            // seconds since he last got some health back
    std::vector<Buff> buffs;      // each once
    bool isOnTrain = false;       // until he walks or strikes again: only his client knows when it arrives
    std::optional<Vec2> restsAt;  // until he goes on or strikes again
    double castsUntil = 0;        // of monsters: until then they stand by what they began
    std::set<int64_t> strikers;   // of beasts: whom it counts for when they fall, by their numbers
    bool fails = false;           // by a fault of ours: from then on it only stands there

    // By which the chat knows it. A villager keeps his handle.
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
