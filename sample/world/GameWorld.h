// The game server of the sample: villagers, monsters and heroes, and the rules by which they walk, fight, trade and
// talk.
//
// The server trusts no client: it checks whether a hero can have reached a reported position, and decides itself who is
// hit.
#pragma once

#include <condition_variable>
#include <thread>

#include "engine/core/StandardStreams.h"
#include "engine/files/Files.h"
#include "engine/math/Random.h"
#include "sample/server/GameServer.h"
#include "sample/world/Messages.h"
#include "sample/world/SharedFile.h"
#include "sample/world/Skills.h"
#include "sample/world/Words.h"

namespace sample {

class GameWorld {
public:
    static constexpr int coins = 0;  // id of the coins among the items
    // Raise this, here and in sample/content/lua/game.lua, whenever older scripts would misread a message of the server, or
    // lack something that it offers, such as the name of a new item. Clients that are still open then ask their players to
    // start the game again.
    static inline int protocolVersion = 1;
    // The progress and the items of a hero, which are kept between visits.
    struct Belongings {
        int level = 1, deeds = 0, giants = 0;  // `deeds`: defeated monsters, `giants`: the bosses among them
        std::map<int, int64_t> things = AtFirst();
        std::vector<int> worn;  // items that are worn, also contained in `things`
        // Forgotten when the server ends: the hero's last map and position, the health that the hero lacked, when the
        // hero was last seen, when the current visit began, and the value of `deeds` at that time.
        int scene = 0;
        Vec2 place = {};
        int64_t wounds = 0;
        double seen = -1, came = 0;
        // What a new login must not reset: the cooldowns of the hero's and the companion's skills, the hero's
        // `Being::toldUntil`, and the game time that the player's messages have used up.
        std::map<int, double> ready, companionReady;
        double toldUntil = 0, heardUntil = 0;
        int deedsBefore = 0;
        bool awaitsFarewell = false;  // since a boss's defeat, until the player has seen the farewell
        // number of public messages that had been sent when the hero last left a map; the later ones are sent on
        // arrival
        size_t heard = 0;
        void Add(const Belongings& now, const Belongings& before);
        // counts a defeated monster, and adds a boss's loot; returns whether the hero has gained a level
        bool Count(const Being& prey);
        static std::map<int, int64_t> AtFirst();  // the items of a new hero
        BOOST_DESCRIBE_CLASS(Belongings, (), (level, deeds, giants, things, worn), (), ())
    };

    // Own: a thread advances the time. Given: only `Advance` does, and players can use the chat commands for tests.
    enum class Clock { Own, Given };
    // `people` lists the inhabitants, as in sample/content/people.json.
    explicit GameWorld(const engine::fs::path& people, uint16_t port = 0, Clock clock = Clock::Own);
    ~GameWorld();
    uint16_t port() const { return server_.port(); }
    GameServer& server() { return server_; }
    void Advance(float seconds);
    // Keeps the heroes and private messages to absent players in this folder. Other servers may use the same one.
    void Keep(const engine::fs::path& folder);
    Belongings BelongingsOf(const std::string& hero);
    bool IsHere(const std::string& hero);
    std::vector<Being> Everybody();  // returns copies of the creatures on all maps
    // Sets where new heroes enter the game, instead of the place in people.json.
    void SetHome(int scene, const Vec2& place);
    // Prepares a scene of the sample's automatic player (`./run --evening Boss`): new heroes enter near the place where
    // the scene begins, and for the boss with a higher level.
    void SetHomeFor(const std::string& eveningScene);

private:
    static constexpr float earshot = 3;  // metres within which villagers trade and talk
    // seconds: after a stalled connection, a client's messages arrive at once. A hero may then have walked during all this
    // time, and have cast several skills.
    static constexpr float longestStall = 4.5f;

    struct Guest {
        GameServer::Player* line;
        Being hero;  // its `scene` is 0 until the player has chosen a hero
        Belongings* own;
        size_t born = 0;      // index of the chosen hero in `heroes_`
        bool isHere = false;  // false during login and map changes
        bool isAtShop = false;
        float stands = 0;         // seconds since the hero last walked
        Vec2 entry = {};          // where the hero enters the map, and revives
        double arrivesUntil = 0;  // the game time until which the client may not know yet that the hero is on the map
    };

    // A client's request to cast a skill, for the hero or the companion.
    struct Wish {
        uint16_t skill = 0;
        int64_t target = 0;
        Vec2 aim = {}, move = {};
        uint16_t heading = 0;
        uint8_t moveType = 0;
        explicit Wish(Reader& in);
    };

    // A hit that has been cast but hasn't landed yet. `from` is the centre of the skill's area.
    struct Blow {
        double due = 0;
        const Skill* skill = nullptr;
        int64_t caster = 0;
        std::vector<int64_t> targets;
        Vec2 from = {};
        float heading = 0;
        std::optional<Vec2> carries = {};  // where the caster's dash or leap ends; empty: the caster stays
    };

    // An item on the ground.
    struct Drop {
        int64_t handle = 0;
        Loot loot;
        int monster = 0, scene = 0;
        Vec2 place = {};
        double until = 0;
    };

    // A line that a villager will say in a moment.
    struct Saying {
        double due = 0;
        int64_t speaker = 0;  // the villager's handle
        std::string text;
        int64_t to = 0;  // `person` of the only listener; 0: everybody on the map
    };
    // A private message to an absent player.
    struct Letter {
        int64_t to = 0;  // `person` of the player
        int from = 0;    // id of the sender; the next three members describe the sender, too
        std::string name;
        int level = 1, body = 1;
        std::string text;
        int32_t sent = 0;  // local time, in seconds since 2010
        BOOST_DESCRIBE_CLASS(Letter, (), (to, from, name, level, body, text, sent), (), ())
    };

    // A row of teleportconfig.json.
    struct Gate {
        int id = 0, fromSceneid = 0, posx = 0, posy = 0, toSceneid = 0, toPosx = 0, toPosy = 0;
        std::vector<int> areaid;
        int posType = 0;
        float clientRange = 0;
        BOOST_DESCRIBE_CLASS(Gate, (),
                             (id, fromSceneid, posx, posy, toSceneid, toPosx, toPosy, areaid, posType, clientRange), (),
                             ())
    };

    // A row of sceneconfig.json: the direction in which heroes look on arrival, and the folder of the map's data.
    struct Map {
        int id = 0, defaultDirection = 0, scenedataname = 0;
        BOOST_DESCRIBE_CLASS(Map, (), (id, defaultDirection, scenedataname), (), ())
    };

    // A barrier across a path. `id` is its number in the map's data.
    struct Hedge {
        int scene = 0, id = 0;
        Vec2 place = {};
        bool stands = true;
        int steps = 0;
    };

    void Receive(GameServer::Player& player, const GameServer::Message& message);
    bool IsFlood(Guest& guest, const GameServer::Message& message) const;
    void Choose(Guest& guest, size_t which);

    void Check(const Nature& nature, const engine::fs::path& people) const;

    void Live();  // the update loop, on a thread of its own
    void CatchUp();
    void Step();
    // Calls `act` and returns true. If it throws, logs the error and returns false, so that one creature's failure
    // doesn't affect the others.
    template <class Act>
    static bool Works(const std::string& what, Act act) {
        try {
            act();
            return true;
        } catch (const std::exception& error) {
            engine::PrintError(fmt::format("sample server: {} has failed: {}\n", what, error.what()));
            return false;
        }
    }
    void Live(Being& being, float seconds);
    void Live(Guest& guest, float seconds);
    void Recover(Being& being, float seconds, int64_t health, float every);
    void WalkTo(Being& being, const Vec2& goal);
    void WalkRound(Being& being);
    Vec2 BeforeWhoStands(const Being& walker, const Vec2& goal) const;

    // ---- Logins.cpp
    void Enter(GameServer::Player& player, std::string name, bool isNewcomer);
    static std::string NameIn(const std::string& typed);
    void TakeOver(const Belongings& own);
    void Part(Guest& guest);  // removes the player from the game

    // ---- Saving.cpp
    Belongings Newcomer() const;
    Belongings& Recall(int hero);
    void ChangeBelongings(int hero, const std::function<void()>& change);
    void SaveUnsaved();
    SharedFile<std::optional<Belongings>> FileOf(int hero) const;
    std::string NameLike(const std::string& name);
    void Post(const Letter& letter);
    void SaveLetters();
    std::vector<Letter> TakeLetters(int64_t to);

    // ---- Travel.cpp, WhereHeroesAppear.cpp
    void Walks(Guest& guest, Being& walker, Reader& in);  // `walker`: the hero or the companion
    // moves the creature back to where the server has it, for all players
    void PutBack(Guest& guest, Being& being);
    void Send(Guest& guest, int scene, const Vec2& place);
    void Arrive(Guest& guest);
    void Leave(Guest& guest);
    const Gate* GateUnder(const Being& hero, int teleport) const;
    void Pass(Guest& guest, int teleport);
    void Remember(const Guest& guest) const;
    void SendBack(Guest& guest);
    void StepIn(Being& hero, const Vec2& place);
    std::optional<Vec2> EntryNear(const Being& hero) const;
    void RideTrain(Guest& guest, int teleport);
    void LeaveTrain(Guest& guest);

    // ---- Weather.cpp, Hedges.cpp
    Message Weather() const;
    void ChangeWeather();
    void PlantHedges(const engine::fs::path& content);
    Message StandingHedges(int scene) const;
    void GrowHedges();

    // ---- Fights.cpp
    void HeroCasts(Guest& guest, const Wish& wish);
    void CoolDown(Being& caster, const Skill& skill) const;
    uint16_t WhyNot(const Being& caster, const Wish& wish);
    const Being* TargetInReach(const Being& caster, const Wish& wish);
    void Cast(Being& caster, const Skill& skill, const Being* target, const Vec2& move, uint8_t moveType);
    void Act(const Being& caster, const Skill& skill, const Being* target, const std::optional<Vec2>& carries);
    std::vector<int64_t> Targets(const Being& caster, const Skill& skill, const Vec2& from, float heading);
    void LandBlows();
    void Land(const Blow& blow);
    void FindSecondWind(Being& hero);
    void Hit(Being& attacker, Being& target, const Skill& skill);
    void KeepFighting(Being& being);
    void NoteStriker(Being& prey, const Being& attacker, bool wasWhole);
    void Credit(const Being& prey);
    void BeginWar();  // makes all creatures that can fight chase their nearest enemies

    // ---- Buffs.cpp
    void GiveBuff(Being& being, const BuffRow& row);
    void EndBuffs(Being& being);
    void Daze(Being& being, float seconds);

    // ---- Monsters.cpp
    Vec2 Beside(const Being& being, const Being& enemy, float distance) const;
    void Fight(Being& being, Being& enemy);
    void Provoke(const Being& monster, const Being& attacker);
    void Chase(Being& being, int64_t enemy);  // makes the creature chase this enemy; 0: it stops chasing
    void Escape(int64_t prey);                // makes everybody stop chasing `prey`
    void Toss(const Being& attacker, Being& target, const Skill& skill);

    // ---- DeathAndReturn.cpp, Levels.cpp
    void Die(Being& being, const Being& killer);
    void FellHeroes();
    void Revive(Being& being);
    void Revive(Guest& guest);
    static void Grow(Nature& being, int level);
    void Reward(Guest& guest, const Being& prey);
    static int DeedsOf(int level);  // experience at which a hero leaves the level
    void TellProgress(const Guest& guest);
    void SayFarewell(const Guest& guest);
    void LetRest(Guest& guest);

    // ---- Companions.cpp
    static Vec2 BesideHim(const Being& hero);
    void Ride(Guest& guest, bool rides);
    void BringCompanion(const Guest& guest);
    void SendAwayCompanion(const Guest& guest);
    Being* CompanionOf(const Guest& guest);
    void CompanionCasts(Guest& guest, const Wish& wish);
    void KeepPace(Guest& guest);
    void SetSpeed(Being& being, float speed) const;
    void FetchCompanion(Guest& guest);

    // ---- Drops.cpp
    static Message Lies(const Drop& drop);
    static Message Gone(const Drop& drop);
    void LeaveLoot(const Being& being);
    void ShowLoot(const Guest& guest, const Being& boss);
    void PickUp(Guest& guest, int64_t handle);
    void ClearLoot();

    // ---- Trade.cpp
    void Own(Guest& guest, int thing, int64_t change);
    void TellOwned(const Guest& guest, int thing);
    void TellBelongings(const Guest& guest);
    void Reply(const Guest& guest, int thing, uint8_t answer);
    void Trade(Guest& guest, void (GameWorld::*deal)(Guest&, int thing), int thing);
    const Being* SellerNear(const Guest& guest) const;
    void OfferWares(Guest& guest, float seconds);
    void ShowWares(Guest& guest, const Being* seller, bool isAsked);
    void Buy(Guest& guest, int thing);
    void Sell(Guest& guest, int thing);
    void Use(Guest& guest, int thing);
    void Swallow(Guest& guest, const Thing& thing);
    void PutOn(Guest& guest, const Thing& thing);  // puts the thing on, or takes it off if it is worn already
    void Dress(Guest& guest);

    // ---- Talks.cpp
    static int PersonalId(const std::string& name);  // a hero's id, which depends only on the name
    void HeroSpeaks(Guest& guest, const GameServer::Message& message);
    void SpeakToAll(Guest& guest, uint8_t channel, bool isPaid, const std::string& text);
    void Whisper(Guest& guest, int64_t target, const std::string& text);
    void Command(const std::string& text);
    void Greet(Guest& guest);
    void VillagersTalk();
    void Ask(Guest& guest, int64_t whom);
    void Answer(Being& villager, const Being& hero, int64_t to);
    void Notice(uint8_t type, const std::string& text);  // shows a notice to all players
    void Notice(const Guest& guest, uint8_t type, const std::string& text);
    Being* Villager(const std::string& name);

    Guest* GuestOf(const GameServer::Player& player);
    Being* Find(int64_t handle);
    Being* Near(const Being& hero, float distance);  // returns the nearest villager within `distance` metres, or null
    bool IsTaken(const Vec2& place, const Being& comer, float apart) const;
    void Show(const Guest& guest, const Being& being);
    void Tell(const Guest& guest, const Message& message);
    void TellAll(int scene, const Message& message, const Guest* except = nullptr);

    const Clock clock_;
    std::mutex lock_;
    const Skills skills_;
    const Words words_;
    std::vector<Nature> heroes_;  // the heroes that players can choose from
    Nature companion_;
    int newcomersLevel_ = 1;
    std::map<int, Thing> things_;
    // The belongings of the heroes who have played here, by `PersonalId`, and as they were when this server last read
    // or saved them.
    std::map<int, Belongings> belongings_, saved_;
    std::set<int> unsaved_;          // heroes whose latest changes aren't in their files, because of an error
    engine::fs::path heroesFolder_;  // empty: the heroes aren't kept
    std::optional<SharedFile<std::vector<Letter>>> lettersFile_;
    std::vector<Being> beings_;
    std::list<Guest> guests_;
    std::vector<Gate> gates_;
    std::vector<Map> maps_;
    std::vector<Hedge> hedges_;
    std::vector<Blow> blows_;
    std::vector<Drop> drops_;
    std::vector<Saying> sayings_;
    std::vector<Letter> letters_;             // private messages to absent players that aren't in the file
    std::deque<std::string> publicMessages_;  // the latest public messages, for players who were absent
    size_t said_ = 0;                         // number of all public messages so far
    size_t departures_ = 0;                   // of trains
    std::map<int64_t, size_t> nextLine_;      // by villager: index of the next line to say
    double now_ = 0;                          // game time in seconds
    float given_ = 0;
    std::chrono::steady_clock::time_point due_ = std::chrono::steady_clock::now();  // of the next step
    int steps_ = 0;
    engine::Random chance_{engine::Random::Shared().Next()};  // Shared() is for the main thread only
    int64_t lastHandle_ = 1000;
    std::condition_variable stop_;
    bool stopped_ = false, rains_ = false;
    GameServer server_;
    std::thread life_;
};

}  // namespace sample
