#include "sample/world/GameWorld.h"

#include "client/common/UnixHelper.h"
#include "engine/json/StrictRecords.h"
#include "engine/math/Quat.h"

namespace sample {
namespace {

using namespace engine;

// Messages of the client's C++ code. JumpThere begins a teleport that the client plays itself, here the train ride;
// WhatStands asks which barriers are closed; WhatTime is answered with ServerTime.
constexpr uint8_t JumpThere = 27, WhatStands = 10, WhatTime = 5, ServerTime = 8;

// Heroes regain 2 health every 5 seconds, as the buff "Fresh bread" in the hero's window says.
constexpr int64_t regained = 2;
constexpr float regainedEvery = 5;

void Walk(Being& being, float seconds) {
    if (!being.isWalking()) return;
    const Vec2 way = being.goal - being.place;
    const float step = being.nature.speed * seconds;
    being.heading = Heading({way.x, 0, way.y});
    being.place = way.length() <= step ? being.goal : being.place + way.normalized() * step;
}

}  // namespace

GameWorld::GameWorld(const fs::path& people, uint16_t port, Clock clock)
    : clock_(clock),
      skills_(people.parent_path() / "config/rawdata"),
      words_(people.parent_path()),
      server_({.joined = [](GameServer::Player& player) { player.NeverWait(); },  // all others would wait, too
               .received = [this](GameServer::Player& player,
                                  const GameServer::Message& message) { Receive(player, message); },
               .left =
                   [this](GameServer::Player& player) {
                       std::scoped_lock guard(lock_);
                       if (Guest* guest = GuestOf(player)) Part(*guest);
                   }},
              port) {
    std::scoped_lock guard(lock_);  // players who connect already wait until everything is read
    // Without this file, items can be owned but neither used nor sold.
    if (const fs::path file = people.parent_path() / "things.json"; fs::exists(file))
        for (const Thing& thing : ReadJsonStrictly<std::vector<Thing>>(ReadTextFile(file), file.string()))
            if (!things_.emplace(thing.id, thing).second)
                throw DuplicateKey(fmt::format("{} has two things with the id {}", file.string(), thing.id));
    const fs::path tables = people.parent_path() / "config/rawdata";
    gates_ = ReadJson<std::vector<Gate>>(ReadTextFile(tables / "teleportconfig.json"), "teleports");
    maps_ = ReadJson<std::vector<Map>>(ReadTextFile(tables / "sceneconfig.json"), "maps");
    PlantHedges(people.parent_path());
    Random chance(5);
    for (Nature& nature : ReadJsonStrictly<std::vector<Nature>>(ReadTextFile(people), people.string())) {
        Check(nature, people);
        nature.name = words_(nature.name);
        for (std::vector<std::string>* lines : {&nature.says, &nature.thanks})
            for (std::string& line : *lines) line = words_(line);
        if (nature.kind == Kind::Hero) {
            heroes_.push_back(nature);
            continue;
        }
        if (nature.kind == Kind::Pet) {
            companion_ = nature;
            continue;
        }
        for (int i = 0; i < nature.count; ++i) {
            Being& being = beings_.emplace_back(Being{.nature = nature, .handle = ++lastHandle_, .hp = nature.hp});
            if (nature.kind == Kind::Monster && nature.count > 1)  // keeps the monsters of a group a little apart
                for (Vec2& place : being.nature.round) place += HeadingDirection(137.5f * float(i)).xz() * 2.6f;
            being.next = size_t(i) % nature.round.size();
            being.StandAt(being.nature.round[being.next]);
            being.rest = chance.Range(0.0f, 3.0f);
        }
    }
    if (clock == Clock::Own) life_ = std::thread([this] { Live(); });
}

// Checks a creature's data. Throws if they would cause an error later, such as in the creature's first fight.
void GameWorld::Check(const Nature& nature, const fs::path& people) const {
    const std::string who =
        fmt::format("{}: {} \"{}\"", people.string(), TypeOf<Kind>().EnumName(int64_t(nature.kind)), nature.name);
    if (nature.round.empty() && nature.kind != Kind::Pet) throw FormatError(who + " needs a \"round\"");
    for (int skill : nature.skills)
        if (!skills_.Find(skill))
            throw KeyNotFound(fmt::format("{} has the skill {}, which isn't in skillconfig.json", who, skill));
    if (nature.kind != Kind::Pet && std::ranges::find(maps_, nature.scene, &Map::id) == maps_.end())
        throw KeyNotFound(fmt::format("{} is on the map {}, which isn't in sceneconfig.json", who, nature.scene));
    const auto isItsRow = [&](const Gate& row) { return row.id == nature.id && row.fromSceneid == nature.scene; };
    if (nature.kind == Kind::Gate && std::ranges::none_of(gates_, isItsRow))
        throw KeyNotFound(fmt::format("{} has the id {}, but teleportconfig.json has no such row for the map {}", who,
                                      nature.id, nature.scene));
    const auto checkThing = [&](const char* does, int thing) {
        if (!things_.empty() && !things_.contains(thing))
            throw KeyNotFound(fmt::format("{} {} the thing {}, which isn't in things.json", who, does, thing));
    };
    for (const Ware& ware : nature.sells) checkThing("sells", ware.id);
    for (const Loot& each : nature.loot)
        if (each.type != Loot::money) checkThing("drops", each.id);
}

GameWorld::~GameWorld() {
    {
        std::scoped_lock guard(lock_);
        stopped_ = true;
        SaveUnsaved();
    }
    stop_.notify_all();
    if (life_.joinable()) life_.join();
}

// ---- messages from clients

void GameWorld::Receive(GameServer::Player& player, const GameServer::Message& message) {
    std::scoped_lock guard(lock_);
    if (clock_ == Clock::Own)
        CatchUp();  // after a pause, the time would be too early to judge how far a hero has walked
    Reader in(message);
    if (message.sysId == valley && message.msgId == Valley::AreYouThere) return player.Send(valley, Valley::Yes, "");
    if (message.sysId == affairs && message.msgId == WhatTime) {
        const std::string now = Fields() << client::Helpers::UnixHelper::UnixShortTimestamp() << uint32_t(0);
        return player.Send(affairs, ServerTime, now);
    }
    if (message.sysId == valley && (message.msgId == Valley::Login || message.msgId == Valley::LoginWithoutName))
        return Enter(player, NameIn(in.ReadText()), message.msgId == Valley::LoginWithoutName);
    Guest* guest = GuestOf(player);
    if (!guest) return;
    if (message.sysId == valley && message.msgId == Valley::Choose) return Choose(*guest, in.Read<uint8_t>());
    if (guest->hero.nature.scene == 0) return;
    if (message.sysId == valley && message.msgId == Valley::Arrived) return Arrive(*guest);
    if (IsFlood(*guest, message)) return;  // not before: clients wait for the answers to the messages of a login
    if (message.sysId == barriers && message.msgId == WhatStands)
        return Tell(*guest, StandingHedges(guest->hero.nature.scene));
    if (message.sysId == valley && message.msgId == Valley::PassGate) return Pass(*guest, in.Read<int32_t>());
    if (message.sysId == valley && message.msgId == Valley::TurnBack) return SendBack(*guest);
    if (message.sysId == talks) return HeroSpeaks(*guest, message);
    if (!guest->isHere) return;
    if (message.sysId == entities && message.msgId == JumpThere) return RideTrain(*guest, in.Read<int32_t>());
    // the message moves the companion, which may walk while its hero is dead
    if (message.sysId == moves && message.msgId == 4) {
        Being* companion = CompanionOf(*guest);
        if (companion && companion->handle == in.Read<int64_t>()) Walks(*guest, *companion, in);
        return;
    }
    if (message.sysId == valley && message.msgId == Valley::PetCasts) return CompanionCasts(*guest, Wish(in));
    if (!guest->hero.isAlive()) return;
    if (message.sysId == moves && message.msgId == 1) {
        guest->hero.isOnTrain = false;
        Walks(*guest, guest->hero, in);
    } else if (message.sysId == moves && message.msgId == 3) {
        LeaveTrain(*guest);
    } else if (message.sysId == skills && message.msgId == 2) {
        HeroCasts(*guest, Wish(in));
    } else if (message.sysId == loot && message.msgId == 1) {
        PickUp(*guest, in.Read<int64_t>());
    } else if (message.sysId == valley && message.msgId == Valley::Buy) {
        Trade(*guest, &GameWorld::Buy, in.Read<int32_t>());
    } else if (message.sysId == valley && message.msgId == Valley::Sell) {
        Trade(*guest, &GameWorld::Sell, in.Read<int32_t>());
    } else if (message.sysId == valley && message.msgId == Valley::Use) {
        Trade(*guest, &GameWorld::Use, in.Read<int32_t>());
    } else if (message.sysId == valley && message.msgId == Valley::Ask) {
        Ask(*guest, in.Read<int64_t>());
    } else if (message.sysId == valley && message.msgId == Valley::Rest) {
        LetRest(*guest);
    } else if (message.sysId == valley && message.msgId == Valley::Ride) {
        Ride(*guest, guest->hero.mount == 0);
    } else if (message.sysId == mounts && message.msgId == 11) {
        Ride(*guest, false);  // the client asks to dismount before its hero attacks
    }
}

// Most messages are passed on to all players, and many at once would throw out those with slow connections. So each takes
// a share of its player's time, and whoever is more than 10 seconds ahead isn't heard. Our client reports each frame in
// which a steered hero turns, and after a stalled connection it sends many messages at once.
bool GameWorld::IsFlood(Guest& guest, const GameServer::Message& message) const {
    const uint8_t trades[]{Valley::Buy, Valley::Sell, Valley::Use};  // everybody waits until they are saved
    const bool isTrade = message.sysId == valley && std::ranges::count(trades, message.msgId) > 0;
    double& heardUntil = guest.own->heardUntil;
    if (heardUntil > now_ + 10) return true;
    heardUntil = std::max(heardUntil, now_) + (message.sysId == talks ? 0.5 : isTrade ? 0.1 : 0.004);
    return false;
}

void GameWorld::Choose(Guest& guest, size_t which) {
    if (which >= heroes_.size() || guest.hero.nature.scene != 0) return;
    Nature hero = heroes_[which];
    hero.name = guest.hero.nature.name;
    hero.id = PersonalId(hero.name);
    Grow(hero, guest.own->level);
    guest.born = which;
    guest.hero = {.nature = hero, .handle = ++lastHandle_};
    guest.hero.StandAt(hero.round.at(0));
    guest.hero.ready = guest.own->ready;
    guest.hero.toldUntil = guest.own->toldUntil;
    Dress(guest);
    // A hero who was hurt has only recovered during the absence: a lost connection must not help in a fight. The player
    // may have chosen another hero, whose full health is different.
    Belongings& own = *guest.own;
    const int64_t recovered = regained * int64_t((now_ - own.seen) / double(regainedEvery));
    guest.hero.hp = std::max<int64_t>(guest.hero.nature.hp - std::max<int64_t>(own.wounds - recovered, 0), 1);
    Fields known;
    known << uint16_t(hero.skills.size());
    for (int skill : hero.skills) known << int32_t(skill);
    Tell(guest, {valley, Valley::Skills, known});
    TellBelongings(guest);
    TellProgress(guest);
    SendBack(guest);
    // seconds of absence after which a hero's return counts as the start of a new evening
    constexpr double halfAnHour = 1800;
    if (own.seen < 0 || now_ - own.seen > halfAnHour) {
        own.came = now_;
        own.deedsBefore = own.deeds;
        own.awaitsFarewell = false;
    }
}

// Shows a creature to a player who has just arrived. That player has missed the cast of a monster that is leaping, so
// the monster is shown where it will land.
void GameWorld::Show(const Guest& guest, const Being& shown) {
    Being being = shown;
    for (const Blow& blow : blows_)
        if (blow.carries && blow.caster == being.handle && being.nature.kind == Kind::Monster)
            being.StandAt(*blow.carries);
    Tell(guest, Announce(being, false, now_));
    if (being.isWalking()) Tell(guest, Moves(being));
    if (being.isBoss()) Tell(guest, BossIs(being));
    if (being.enemy != 0) Tell(guest, Chases(being));
    if (being.gathers != 0) Tell(guest, Gathers(being, float(being.gathersUntil - now_)));
}

// ---- updating creatures and players ten times a second

constexpr float tick = 0.1f;

void GameWorld::Live() {
    std::unique_lock guard(lock_);
    const auto isStopped = [this] { return stopped_; };
    for (auto due = due_; !stop_.wait_until(guard, due, isStopped); due = due_) CatchUp();
}

// Keeps pace with the clients' clocks, by which their heroes walk. After a pause of more than `longestStall`, the game goes
// on where it was.
void GameWorld::CatchUp() {
    using namespace std::chrono;
    const auto now = steady_clock::now();
    due_ = std::max(due_, now - milliseconds(int(1000 * longestStall)));
    for (; due_ <= now; due_ += milliseconds(int(1000 * tick))) Step();
}

void GameWorld::Advance(float seconds) {
    std::scoped_lock guard(lock_);
    for (given_ += seconds; given_ >= tick; given_ -= tick) Step();
}

void GameWorld::Step() {
    now_ += double(tick);
    LandBlows();
    ClearLoot();
    for (Being& being : beings_)
        if (!being.fails) being.fails = !Works("the update of " + being.nature.name, [&] { Live(being, tick); });
    for (Guest& guest : guests_) Live(guest, tick);
    VillagersTalk();
    GrowHedges();
    ChangeWeather();
    constexpr int minute = 600;
    if (steps_ % minute == 0) SaveUnsaved();
}

void GameWorld::Live(Being& being, float seconds) {
    Walk(being, seconds);
    EndBuffs(being);
    being.rest = std::max(0.0f, being.rest - seconds);
    if (!being.isAlive()) {
        if (being.rest == 0) Revive(being);
        return;
    }
    if (being.master != 0 || now_ < being.dazedUntil) return;  // pets are controlled by their owner's client
    Being* enemy = Find(being.enemy);
    if (enemy && !enemy->canBeHit()) enemy = nullptr;
    if (!enemy) Chase(being, 0);  // the enemy may be gone, like a companion whose hero has left
    if (being.enemy == 0 && being.nature.kind == Kind::Monster) Recover(being, seconds, being.nature.hp / 20 + 1, 1);
    if (enemy && enemy->nature.scene == being.nature.scene)
        Fight(being, *enemy);
    else if (!being.isWalking() && being.rest == 0)
        WalkRound(being);
    else if (const Vec2 goal = BeforeWhoStands(being, being.goal); goal != being.goal)
        WalkTo(being, goal);
}

void GameWorld::Recover(Being& being, float seconds, int64_t health, float every) {
    being.hurtFor = being.hp < being.nature.hp ? being.hurtFor + seconds : 0;
    if (being.hurtFor < every) return;
    being.hurtFor -= every;
    being.hp = std::min(being.hp + health, being.nature.hp);
    TellAll(being.nature.scene, HpChanges(being));
}

void GameWorld::Live(Guest& guest, float seconds) {
    Being& hero = guest.hero;
    Walk(hero, seconds);
    if (hero.restsAt && Distance(hero.place, *hero.restsAt) > 2) hero.restsAt.reset();
    if (!guest.isHere) return;
    OfferWares(guest, seconds);
    FetchCompanion(guest);
    EndBuffs(hero);
    if (hero.fightsUntil > 0 && now_ >= hero.fightsUntil) {
        hero.fightsUntil = 0;
        TellAll(hero.nature.scene, Fights(hero));
    }
    if (hero.isAlive()) return Recover(hero, seconds, regained, regainedEvery);
    hero.rest -= seconds;
    if (hero.rest <= 0) Revive(guest);
}

// Sets the creature's goal and sends it to the clients, which move the creature there by themselves.
void GameWorld::WalkTo(Being& being, const Vec2& goal) {
    being.goal = goal;
    TellAll(being.nature.scene, Moves(being));
}

void GameWorld::WalkRound(Being& being) {
    const std::vector<Vec2>& round = being.nature.round;
    being.rest = 1.5f + float(being.handle % 5);
    being.next = (being.next + 1) % round.size();
    const Vec2 goal = BeforeWhoStands(being, round[being.next]);
    if (being.place != goal) WalkTo(being, goal);
}

// Keeps people from walking through each other: returns a nearer goal if somebody stands in the way. A villager who
// stops there goes on to the next place of the round later.
Vec2 GameWorld::BeforeWhoStands(const Being& walker, const Vec2& goal) const {
    constexpr float ahead = 2, gap = 1.4f, breadth = 0.8f;
    const Vec2 way = goal - walker.place, step = way.normalized();
    float free = way.length();
    const auto mind = [&](const Being& other) {
        if (!other.isHuman() || other.isWalking() || other.nature.scene != walker.nature.scene) return;
        const Vec2 there = other.place - walker.place;
        const float along = Dot(there, step), aside = (there - step * along).length();
        if (along > 0 && along < ahead && aside < breadth) free = std::min(free, std::max(0.0f, along - gap));
    };
    if (!walker.isHuman()) return goal;
    for (const Being& each : beings_) mind(each);
    for (const Guest& each : guests_)
        if (each.isHere) mind(each.hero);
    return free < way.length() ? walker.place + step * free : goal;
}

// ---- finding creatures and players, and sending messages

GameWorld::Guest* GameWorld::GuestOf(const GameServer::Player& player) {
    for (Guest& guest : guests_)
        if (guest.line == &player) return &guest;
    return nullptr;
}

std::vector<Being> GameWorld::Everybody() {
    std::scoped_lock guard(lock_);
    std::vector<Being> all = beings_;
    for (const Guest& guest : guests_)
        if (guest.isHere) all.push_back(guest.hero);
    return all;
}

Being* GameWorld::Find(int64_t handle) {
    if (handle == 0) return nullptr;
    for (Being& being : beings_)
        if (being.handle == handle) return &being;
    for (Guest& guest : guests_)
        if (guest.hero.handle == handle && guest.isHere) return &guest.hero;
    return nullptr;
}

Being* GameWorld::Near(const Being& hero, float distance) {
    Being* nearest = nullptr;
    for (Being& being : beings_) {
        const float away = Distance(being.place, hero.place);
        if (being.nature.kind != Kind::Npc || being.nature.scene != hero.nature.scene || away > distance) continue;
        nearest = &being;
        distance = away;
    }
    return nearest;
}

// Returns whether somebody else stands within `apart` metres of this place, or is going to.
bool GameWorld::IsTaken(const Vec2& place, const Being& comer, float apart) const {
    const auto isThere = [&](const Being& other) {
        return &other != &comer && other.nature.scene == comer.nature.scene && other.isAlive() && other.master == 0 &&
               Distance(other.goal, place) < apart;
    };
    return std::ranges::any_of(beings_, isThere) ||
           std::ranges::any_of(guests_, [&](const Guest& each) { return each.isHere && isThere(each.hero); });
}

void GameWorld::Tell(const Guest& guest, const Message& message) {
    try {
        guest.line->Send(message.system, message.number, message.fields);
    } catch (const std::exception&) {
        // The connection's own thread notices the error, too, and removes the player.
    }
}

void GameWorld::TellAll(int scene, const Message& message, const Guest* except) {
    for (const Guest& guest : guests_)
        if (guest.isHere && guest.hero.nature.scene == scene && &guest != except) Tell(guest, message);
}

}  // namespace sample
