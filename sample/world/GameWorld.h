// The sample's game server: a few villagers who walk their rounds and answer when somebody speaks.
#pragma once

#include <condition_variable>
#include <thread>

#include "engine/math/Vec.h"
#include "sample/server/GameServer.h"

namespace sample {

class GameWorld {
public:
    explicit GameWorld(uint16_t port = 0);
    ~GameWorld();
    uint16_t port() const { return server_.port(); }
    GameServer& server() { return server_; }

private:
    struct Villager {
        int64_t handle;
        std::string name;
        std::vector<engine::Vec2> round;  // where it goes, one place after the other
        float speed;
        engine::Vec2 place = {};
        float heading = 0, wait = 0;
        size_t next = 0;
    };

    void Receive(GameServer::Player& player, const GameServer::Message& message);
    void Announce(GameServer::Player& player, const Villager& villager);
    void Live();  // on a thread of its own
    void Walk(Villager& villager, float seconds);
    void GrowHedge();
    void TellAll(uint8_t sysId, uint8_t msgId, const std::string& fields);

    std::mutex lock_;
    std::vector<Villager> villagers_;
    std::vector<GameServer::Player*> players_;  // who has logged in
    std::condition_variable stop_;
    bool stopped_ = false, hedgeStands_ = true;
    GameServer server_;
    std::thread life_;
};

}  // namespace sample
