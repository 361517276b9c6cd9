// What the server says, field by field as sample/content/config/protocol/protocols.protocol and the client have it.
//
//     player.Send(0, 9, Moves(wolf));
#pragma once

#include "engine/files/BinaryReader.h"
#include "engine/files/BinaryWriter.h"
#include "sample/server/GameServer.h"
#include "sample/world/Being.h"

namespace sample {

// The client's own numbers for entities, moves, skills, talks, barriers, and for time, minds and flights; the rest of
// the talk has one that it doesn't use.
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

// What a client says.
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
        if (!in_.AtEnd()) in_.Read<uint8_t>();  // each ends with a zero
        return text;
    }

private:
    engine::BinaryReader in_;
};

struct Message {
    uint8_t system, number;
    std::string fields;
};

// One's own hero is told in another way than others. `now`: of the buffs it is told how long they last.
Message Announce(const Being& being, bool isOwn, double now);
Message Leaves(const Being& being);
Message Moves(const Being& being);  // from where it is to its goal
Message Stands(const Being& being);
Message Flies(const Being& being, int64_t attacker, int action);  // thrown up by what a skill does
Message Belongs(const Being& being);                              // it isn't where its client thinks
Message Jumps(const Being& being);                                // at once to where it is now, whatever it did
Message Turns(const Being& being);
Message Chases(const Being& being);  // its enemy, or nobody any more
Message HpChanges(const Being& being);
Message Rides(const Being& being);   // or no more; how fast, too
Message Wears(const Being& hero);    // in his hands
Message Speeds(const Being& being);  // how fast it runs from now on
Message Rises(const Being& being);   // to its present level
Message Fights(const Being& hero);   // or no more
Message Dies(const Being& being, int64_t killer);
Message BossIs(const Being& boss);                    // whose strength everybody sees
Message Gathers(const Being& hero, float seconds);    // his strength, for a skill
enum class Word : uint8_t { Missed = 1, Dazed = 2 };  // sample/content/entity/world.ab/SkillTexts.json
Message Says(const Being& being, Word word);          // over its head
Message Gets(const Being& being, const Buff& buff, double now);
Message Loses(const Being& being, const Buff& buff);

}  // namespace sample
