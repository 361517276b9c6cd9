// Somebody else who plays in a game's valley, on a line of his own: he speaks, and hears nothing.
//
//     Neighbour ann(game, "Ann");
//     ann.Walks({50, 50}, {54, 50});                           // whatever a client says when its hero does so
//     EXPECT_LT(ann.Seen()->Distance2D(hero), 3);              // as the player has her
#pragma once

#include <netinet/in.h>
#include <sys/socket.h>

#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityManager.h"
#include "client/net/Encrypt.h"
#include "client/net/Protocols.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {

class Neighbour {
public:
    Neighbour(ValleyGame& game, const std::string& name) : name_(name) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(game.valley->port());
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        EXPECT_EQ(connect(line_, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
        Greet();
        Say(200, 1, name);
        Say(200, 5, uint8_t(0));
        Say(200, 4);
        EXPECT_TRUE(game.Until([this] { return Seen(); }, 10)) << name << " never came";
    }
    Neighbour(const Neighbour&) = delete;
    ~Neighbour() { close(line_); }

    template <class... T>
    void Say(uint8_t system, uint8_t message, const T&... fields) {
        Forget();
        NetPacket packet;
        packet.InitWrite(system, message, 0);
        (Protocols::Write(packet, fields), ...);
        packet.Packet(key_);
        EXPECT_EQ(send(line_, packet.frame().data(), packet.frame().size(), MSG_NOSIGNAL),
                  ssize_t(packet.frame().size()));
    }
    // From where to where; a stop leads nowhere.
    void Walks(Vec2 from, Vec2 to) {
        Say(1, 1, int(from.x * 100), int(from.y * 100), 0, int(to.x * 100), int(to.y * 100), 0);
    }
    // None when the player doesn't have him.
    Creature* Seen() const {
        for (const auto& [handle, each] : EntityManager::Instance()->entities())
            if (each && each->entityName() == name_) return each.get();
        return nullptr;
    }

private:
    // Both make the key from both salts.
    void Greet() {
        const int32_t own = 7;
        int32_t servers = 0;
        key_.SetSelfSalt(own);
        send(line_, &own, sizeof own, MSG_NOSIGNAL);
        EXPECT_EQ(recv(line_, &servers, sizeof servers, MSG_WAITALL), ssize_t(sizeof servers));
        key_.SetTargetSalt(servers);
        const uint32_t sum = key_.GetKeyCRC();
        send(line_, &sum, sizeof sum, MSG_NOSIGNAL);
    }
    // What the server has said: it waits for who never reads.
    void Forget() const {
        char heard[4096];
        while (recv(line_, heard, sizeof heard, MSG_DONTWAIT) > 0) {
        }
    }

    const std::string name_;
    const int line_ = socket(AF_INET, SOCK_STREAM, 0);
    Encrypt key_;
};

}  // namespace client
