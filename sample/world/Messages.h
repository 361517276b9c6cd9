// The server's messages. Their fields are those that the client and sample/content/config/protocol/protocols.protocol
// expect.
//
//     player.Send(0, 9, Moves(wolf));
#pragma once

#include "engine/files/BinaryReader.h"
#include "engine/files/BinaryWriter.h"
#include "sample/server/GameServer.h"
#include "sample/world/Being.h"

namespace sample {

// The groups of messages. Their numbers are the client's, except for `valley`, which only the sample uses.
enum System : uint8_t {
    entities = 0,
    moves = 1,
    buffs = 4,
    skills = 5,
    talks = 9,
    loot = 15,
    mounts = 19,
    barriers = 20,
    affairs = 26,
    valley = 200
};

// The messages of the system `valley`, with the names that they have in protocols.protocol.
namespace Valley {
enum : uint8_t {
    Login = 1,
    Welcome = 2,
    Travel = 3,
    Arrived = 4,
    Choose = 5,
    AreYouThere = 7,
    Yes = 8,
    PassGate = 9,
    Skills = 10,
    Reward = 11,
    Boss = 12,
    Owns = 13,
    Buy = 14,
    Answer = 15,
    Wares = 16,
    Ride = 17,
    Weather = 18,
    PetCasts = 19,
    Dazed = 20,
    TurnBack = 21,
    Sell = 22,
    Use = 23,
    Progress = 24,
    Farewell = 25,
    Ask = 26,
    Rest = 27,
    LoginWithoutName = 28,
    TakenOver = 29,
    Version = 30
};
}

class Fields {
public:
    template <class T>
        requires std::is_arithmetic_v<T>
    Fields& operator<<(T value) {
        out_.Write<T>(value);
        return *this;
    }
    Fields& operator<<(std::string_view text) {
        out_.Write<uint16_t>(uint16_t(text.size()));
        out_.WriteBytes(engine::AsBytes(text));
        out_.Write<uint8_t>(0);
        return *this;
    }
    Fields& operator<<(const Vec2& place) { return *this << int32_t(place.x * 100) << int32_t(place.y * 100); }
    operator std::string() const { return std::string(engine::AsText(out_.bytes())); }

private:
    engine::BinaryWriter out_;
};

// Reads the fields of a client's message.
class Reader {
public:
    explicit Reader(const GameServer::Message& message) : in_(engine::AsBytes(message.fields), "message") {}
    template <class T>
    T Read() {
        return in_.Read<T>();
    }
    Vec2 ReadPlace() {
        const auto x = in_.Read<int32_t>(), z = in_.Read<int32_t>();
        return Vec2(float(x), float(z)) * 0.01f;
    }
    std::string ReadText() {
        std::string text(engine::AsText(in_.ReadBytes(in_.Read<uint16_t>())));
        if (!in_.AtEnd()) in_.Read<uint8_t>();  // texts end with a zero byte
        return text;
    }

private:
    engine::BinaryReader in_;
};

struct Message {
    uint8_t system, number;
    std::string fields;
};

// Makes a creature appear on a client. `isOwn`: it is the hero of the client's player. `now` is the game time, from
// which the remaining duration of its buffs is computed.
Message Announce(const Being& being, bool isOwn, double now);
Message Leaves(const Being& being);
Message Moves(const Being& being);  // the creature walks from its position to its goal
Message Stands(const Being& being);
// an action of a skill throws the creature into the air
Message Flies(const Being& being, int64_t attacker, int action);
// corrects the creature's position on the client that controls it
Message Belongs(const Being& being);
Message Jumps(const Being& being);  // teleports the creature to its position
Message Turns(const Being& being);
Message Chases(const Being& being);  // names the creature's enemy, or reports that the creature has stopped chasing
Message HpChanges(const Being& being);
Message Rides(const Being& being);   // the hero mounts or dismounts, with the new speed
Message Wears(const Being& hero);    // what the hero holds in the right and in the left hand
Message Speeds(const Being& being);  // the creature's new speed
Message Rises(const Being& being);   // the creature's new level
Message Fights(const Being& hero);   // whether the hero is in a fight
Message Dies(const Being& being, int64_t killer);
Message BossIs(const Being& boss);                  // the creature whose health bar all players see
Message Gathers(const Being& hero, float seconds);  // the hero begins to charge a skill
// texts over a creature's head, numbered as in sample/content/entity/world.ab/SkillTexts.json
enum class Word : uint8_t { Missed = 1, Dazed = 2 };
Message Says(const Being& being, Word word);  // shows a text over the creature's head
Message Gets(const Being& being, const Buff& buff, double now);
Message Loses(const Being& being, const Buff& buff);

}  // namespace sample
