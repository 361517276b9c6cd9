#include "sample/world/GameWorld.h"

#include "engine/files/BinaryReader.h"
#include "engine/files/BinaryWriter.h"

namespace sample {
namespace {

using namespace engine;

enum Message : uint8_t { Login = 1, Welcome = 2, Moved = 3, Say = 4, Said = 5 };
constexpr uint8_t entities = 0, village = 1;
constexpr uint8_t announcement = 2;
constexpr uint8_t map = 20;  // its barriers
enum : uint8_t { Obstacles = 10, ObstacleChanged = 11 };
constexpr int32_t hedge = 1;
constexpr int typeNpc = 2;

// A message's fields as they go over the wire.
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
        out_.WriteBytes(AsBytes(text));
        out_.Write<uint8_t>(0);
        return *this;
    }
    std::string bytes() const { return std::string(AsText(out_.bytes())); }

private:
    BinaryWriter out_;
};

std::string ReadText(const GameServer::Message& message) {
    BinaryReader in(AsBytes(message.fields), "message");
    return std::string(AsText(in.ReadBytes(in.Read<uint16_t>())));
}

}  // namespace

GameWorld::GameWorld(uint16_t port)
    : villagers_{{1001, "铁匠 Bram", {{57, 66}, {59, 70}, {62, 69}, {60.5f, 64}}, 1.3f},
                 {1002, "林小雨", {{64.5f, 63}, {60, 62.5f}, {54, 63.5f}, {60, 65}}, 1.5f},
                 {1003, "长老 Ming", {{61, 68}, {61.6f, 67.4f}}, 0.6f},
                 {1004, "Mara", {{60.5f, 56}, {61.8f, 63}, {62.2f, 72}, {61.8f, 63}}, 1.7f}},
      server_({.joined = nullptr,
               .received = [this](GameServer::Player& player,
                                  const GameServer::Message& message) { Receive(player, message); },
               .left =
                   [this](GameServer::Player& player) {
                       std::scoped_lock guard(lock_);
                       std::erase(players_, &player);
                   }},
              port) {
    for (Villager& villager : villagers_) villager.place = villager.round[0];
    life_ = std::thread([this] { Live(); });
}

GameWorld::~GameWorld() {
    {
        std::scoped_lock guard(lock_);
        stopped_ = true;
    }
    stop_.notify_all();
    life_.join();
}

void GameWorld::Receive(GameServer::Player& player, const GameServer::Message& message) {
    std::scoped_lock guard(lock_);
    if (message.sysId == map && message.msgId == Obstacles) {
        Fields standing;
        standing << uint8_t(hedgeStands_);
        if (hedgeStands_) standing << hedge;
        player.Send(map, Obstacles, standing.bytes());
        return;
    }
    if (message.sysId != village) return;
    if (message.msgId == Login) {
        int64_t now =
            std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::system_clock::now().time_since_epoch())
                .count();
        player.Send(village, Welcome, (Fields() << fmt::format("欢迎, {}!", ReadText(message)) << now).bytes());
        for (const Villager& villager : villagers_) Announce(player, villager);
        players_.push_back(&player);
    } else if (message.msgId == Say) {
        TellAll(village, Said,
                (Fields() << villagers_[2].handle << fmt::format("\"{}\"... 嗯。", ReadText(message))).bytes());
    }
}

void GameWorld::Announce(GameServer::Player& player, const Villager& villager) {
    Fields fields;
    fields << villager.handle << villager.name << int32_t(typeNpc) << villager.handle << int32_t(villager.place.x * 100)
           << int32_t(villager.place.y * 100) << int32_t(villager.heading) << int32_t(10);
    fields << uint8_t(0);  // no buffs
    player.Send(entities, announcement, fields.bytes());
}

void GameWorld::Live() {
    constexpr auto step = std::chrono::milliseconds(100);
    std::unique_lock guard(lock_);
    for (int steps = 1; !stop_.wait_for(guard, step, [this] { return stopped_; }); ++steps) {
        for (Villager& villager : villagers_) Walk(villager, 0.1f);
        if (steps % 250 == 0) GrowHedge();
    }
}

// A change of direction is news; in between the clients walk on by themselves.
void GameWorld::Walk(Villager& villager, float seconds) {
    if (villager.wait > 0 && (villager.wait -= seconds) > 0) return;
    Vec2 way = villager.round[villager.next] - villager.place;
    if (way.length() <= villager.speed * seconds) {
        villager.place = villager.round[villager.next];
        villager.next = (villager.next + 1) % villager.round.size();
        villager.wait = 1.5f;
        TellAll(
            village, Moved,
            (Fields() << villager.handle << villager.place.x << villager.place.y << villager.heading << 0.0f).bytes());
        return;
    }
    float heading = Heading({way.x, 0, way.y});
    villager.place += way.normalized() * (villager.speed * seconds);
    if (villager.wait > -1 || std::fabs(heading - villager.heading) > 1) {
        villager.wait = -1;
        villager.heading = heading;
        TellAll(
            village, Moved,
            (Fields() << villager.handle << villager.place.x << villager.place.y << heading << villager.speed).bytes());
    }
}

// On the meadow's path, where it comes and goes.
void GameWorld::GrowHedge() {
    hedgeStands_ = !hedgeStands_;
    TellAll(map, ObstacleChanged, (Fields() << hedge << int8_t(hedgeStands_)).bytes());
}

void GameWorld::TellAll(uint8_t sysId, uint8_t msgId, const std::string& fields) {
    for (GameServer::Player* player : players_) {
        try {
            player->Send(sysId, msgId, fields);
        } catch (const std::exception&) {
            // Its own thread notices, too, and takes it off the list.
        }
    }
}

}  // namespace sample
