// A second player, who joins a running sample game over a connection of its own. Sends single messages and ignores the
// answers.
//
//     OtherPlayer ronja(game.valley->port());
//     ronja.Enter("Ronja");
//     ronja.Say(200, 17);                                // rides
//     EXPECT_FALSE(ronja.isSentAway());
#pragma once

#include <gtest/gtest.h>

#include <future>

#include "client/net/Encrypt.h"
#include "client/net/NetPacket.h"
#include "client/net/Protocols.h"
#include "engine/math/Vec.h"
#include "engine/net/TcpSocket.h"

namespace client {

class OtherPlayer {
public:
    explicit OtherPlayer(uint16_t valley) : line_("127.0.0.1", valley) {
        std::promise<void> connected;
        line_.Connect([&](const SocketFault&) { connected.set_value(); });
        connected.get_future().wait();
        constexpr int32_t salt = 1;
        Send(salt);
        key_.SetSelfSalt(ReadSalt());
        key_.SetTargetSalt(salt);
        Send(key_.GetKeyCRC());
    }

    void Enter(const std::string& name) {
        Say(200, 1, name);
        Say(200, 5, uint8_t(0));
        Say(200, 4);
    }
    template <class... T>
    void Say(uint8_t system, uint8_t message, const T&... fields) {
        NetPacket packet;
        packet.InitWrite(system, message, ++series_);
        (Protocols::Write(packet, fields), ...);
        packet.Packet(key_);
        line_.Send(packet.frame());  // Send() fails if the server has disconnected this player.
    }
    // Walks from one place to another; two equal places mean a stop.
    void Walks(const Vec2& from, const Vec2& to) {
        Say(1, 1, int(from.x * 100), int(from.y * 100), 0, int(to.x * 100), int(to.y * 100), 0);
    }
    // Whether the server has ended the connection.
    bool isSentAway() {
        uint8_t buffer[4096];
        SocketFault fault;
        while (line_.ReadSome(buffer, fault) > 0) continue;
        return fault.code != SocketCode::WouldBlock;
    }

private:
    template <class T>
    void Send(const T& value) {
        EXPECT_FALSE(line_.Send({reinterpret_cast<const uint8_t*>(&value), sizeof value}));
    }
    int32_t ReadSalt() {
        int32_t salt = 0;
        for (size_t count = 0; count < sizeof salt;) {
            SocketFault fault;
            count += line_.ReadSome({reinterpret_cast<uint8_t*>(&salt) + count, sizeof salt - count}, fault);
        }
        return salt;
    }

    TcpSocket line_;
    Encrypt key_;
    int series_ = 0;
};

}  // namespace client
