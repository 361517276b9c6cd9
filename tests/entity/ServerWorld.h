// An entity world in a client that is connected to a real server:
//
//     ServerWorld world;
//     world.Receive(0, 25, wolf.handle(), uint16_t(90));                  // a message from the server, handled at once
//     EXPECT_THAT(world.Heard(1), ElementsAre("1.3 5a00"));                // what the client has said, in hexadecimal
#pragma once

#include <gmock/gmock.h>

#include "client/net/NetworkHelper.h"
#include "client/net/Protocols.h"
#include "engine/files/Checksum.h"
#include "sample/server/GameServer.h"
#include "tests/WaitUntil.h"
#include "tests/entity/ManagedWorld.h"

namespace client {

struct ServerWorld : ManagedWorld {
    NetWorkService service;

    ServerWorld() {
        manager_.SetNetWorkService(&service);
        manager_.onSocketReceviePacketDelegate = [this](uint8_t, uint8_t, NetPacket&, bool&) {
            ++received_;
            return false;
        };
        manager_.Connect("127.0.0.1", server_.port());
        Until([&] { return player_ && manager_.SocketState() == eSocketHelperState::eCommunication; });
    }
    ~ServerWorld() {
        service.Disconnect();
        NetworkManager::Release();
    }

    template <class... T>
    void Receive(uint8_t system, uint8_t message, const T&... fields) {
        auto packet = NetworkHelper::GetNetPacket(system, message);
        (Protocols::Write(*packet, fields), ...);
        packet->Seek(SEEK_SET, head);
        player_.load()->Send(system, message, AsText(packet->rest()));
        const int before = received_;
        Until([&] { return received_ > before; });
    }
    // Returns the messages that the client has sent since the last call. Waits for at least `count` messages.
    std::vector<std::string> Heard(size_t count) {
        Until([&] {
            std::lock_guard guard(lock_);
            return heard_.size() >= count;
        });
        std::lock_guard guard(lock_);
        return std::exchange(heard_, {});
    }

private:
    static constexpr int head = 6;
    void Until(const std::function<bool()>& ready) {
        EXPECT_TRUE(WaitUntil(ready, [&] {
            MsgDispatcher::Instance().OnUpdate();
            service.OnUpdate();
        }));
    }

    // Replaces the global network manager by a new one, because an earlier test may have removed the old one's
    // listeners.
    static NetworkManager& Fresh() {
        NetworkManager::Release();
        return NetworkManager::Instance();
    }

    NetworkManager& manager_ = Fresh();
    int received_ = 0;
    std::mutex lock_;
    std::vector<std::string> heard_;  // messages from the client, as texts; written by the server's threads
    std::atomic<sample::GameServer::Player*> player_ = nullptr;
    sample::GameServer server_{{.joined = [this](sample::GameServer::Player& player) { player_ = &player; },
                                .received =
                                    [this](sample::GameServer::Player&, const sample::GameServer::Message& message) {
                                        std::lock_guard guard(lock_);
                                        heard_.push_back(fmt::format("{}.{} {}", message.sysId, message.msgId,
                                                                     ToHex(AsBytes(message.fields))));
                                    }}};
};

}  // namespace client
