// The transport layer of the sample's game server: handshake and framed messages.
//
//     GameServer server({.received = [](GameServer::Player& player, const GameServer::Message& message) {
//         player.Send(message.sysId, message.msgId, message.fields);     // an echo
//     }});
//
// Each player has a thread of its own, on which the events are called. A frame with a wrong checksum ends the
// connection.
#pragma once

#include "client/net/Encrypt.h"
#include "sample/server/Listener.h"

namespace sample {

class GameServer {
public:
    struct Message {
        int series = 0;
        uint8_t sysId = 0, msgId = 0;
        std::string fields;
    };

    class Player {
    public:
        // Can be called on any thread.
        void Send(uint8_t sysId, uint8_t msgId, std::string_view fields);
        void SendBytes(std::string_view bytes);
        void Break() { connection_.Break(); }
        void NeverWait() { connection_.NeverWait(); }
        std::string Frame(uint8_t sysId, uint8_t msgId, std::string_view fields) const;

    private:
        friend class GameServer;
        explicit Player(Connection& connection) : connection_(connection) {}
        void ReadAtLeast(size_t count);
        void Greet(const std::string& first);
        Message ReadMessage();

        Connection& connection_;
        std::mutex writing_;
        client::Encrypt key_;
        std::string received_;
    };

    struct Events {
        std::function<void(Player&)> joined;  // called after the handshake
        std::function<void(Player&, const Message&)> received;
        std::function<void(Player&)> left;  // called when the connection of a player who has joined ends
    };
    struct Faults {
        Pace pace;  // slows, splits or cuts off everything that is sent
        // extra bytes appended to the server's salt, to test that the client separates them from the handshake
        std::string first;
        bool silent = false;  // never answers the client's salt
    };

    explicit GameServer(Events events, uint16_t port = 0);

    uint16_t port() const { return listener_.port(); }
    void SetFaults(Faults faults);  // sets the faults for players who connect from now on
    void BreakConnections() { listener_.BreakConnections(); }

private:
    void Serve(Connection& connection);

    const Events events_;
    std::mutex lock_;
    Faults faults_;
    Listener listener_;  // last, so that its threads end before the other members go
};

}  // namespace sample
