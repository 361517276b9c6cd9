#include "client/net/NetworkManager.h"

#include <gmock/gmock.h>

#include "client/net/NetPoolManager.h"
#include "client/net/NetworkHelper.h"
#include "client/net/Protocols.h"
#include "engine/files/Checksum.h"
#include "engine/net/Network.h"
#include "sample/server/GameServer.h"
#include "tests/WaitUntil.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

using namespace Protocols;
using sample::GameServer;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct NetworkManagerTest : testing::Test {
    TestWorld world;
    NetWorkService service;
    // the messages that the server has received; its thread writes this list, and the main thread waits for the echo
    // before reading it
    std::vector<std::string> atServer;
    GameServer server{{.received = [this](GameServer::Player& player, const GameServer::Message& message) {
        atServer.push_back(fmt::format("{}.{} {}", message.sysId, message.msgId, ToHex(AsBytes(message.fields))));
        player.Send(message.sysId, message.msgId, message.fields);
    }}};
    NetworkManager& manager = NetworkManager::Instance();

    NetworkManagerTest() { manager.SetNetWorkService(&service); }
    ~NetworkManagerTest() {
        service.Disconnect();
        NetworkManager::Release();
    }

    template <class F>
    bool FramesUntil(F ready) {
        return WaitUntil(ready, [&] {
            world.Frame(0.001f);
            MsgDispatcher::Instance().OnUpdate();
            service.OnUpdate();
        });
    }
    void Connect() {
        manager.Connect("127.0.0.1", server.port());
        EXPECT_EQ(manager.SocketState(), eSocketHelperState::eConnecting);
        ASSERT_TRUE(FramesUntil([&] { return manager.SocketState() == eSocketHelperState::eCommunication; }));
    }
};

TEST_F(NetworkManagerTest, PacketsReachTheDelegateFirstThenTheirHandlerOrTheLog) {
    Connect();
    std::vector<std::string> log;
    manager.Register(1, 1, [&](NetPacket&) { log.push_back("replaced"); });
    manager.Register(1, 1, [&](NetPacket&) { log.push_back("handler"); });
    manager.onSocketReceviePacketDelegate = [&](uint8_t, uint8_t funcID, NetPacket&, bool&) {
        log.push_back(fmt::format("hook {}", funcID));
        return funcID == 2;
    };
    for (uint8_t message : {1, 2, 3}) manager.SendPacket(manager.CreatePacket(1, message));
    EXPECT_TRUE(FramesUntil([&] { return log.size() == 4; }));
    EXPECT_THAT(log, ElementsAre("hook 1", "handler", "hook 2", "hook 3"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("Unhandled Protocl sysID = 1 funcID = 3"));
}

TEST_F(NetworkManagerTest, UnknownMessagesAreLoggedOnceAndThenCounted) {
    Connect();
    int count = 0;
    manager.onSocketReceviePacketDelegate = [&](uint8_t, uint8_t, NetPacket&, bool&) { return ++count, false; };
    for (int i = 0; i < 120; ++i) manager.SendPacket(manager.CreatePacket(1, 3));
    manager.SendPacket(manager.CreatePacket(1, 4));
    EXPECT_TRUE(FramesUntil([&] { return count == 121; }));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("Unhandled Protocl sysID = 1 funcID = 3",
                                                    "Unhandled Protocl sysID = 1 funcID = 3, 10 times so far",
                                                    "Unhandled Protocl sysID = 1 funcID = 3, 100 times so far",
                                                    "Unhandled Protocl sysID = 1 funcID = 4"));
}

TEST_F(NetworkManagerTest, ErrorsOfAnOldConnectionOnlyReachTheScripts) {
    std::vector<std::string> errors;
    manager.onSocketErrorEventDelegate = [&](auto& type, auto& code, auto& error, uint32_t id) {
        errors.push_back(fmt::format("{},{},{},{}", type, code, error, id));
    };
    uint16_t closed = GameServer({}).port();
    manager.Connect("127.0.0.1", closed);
    EXPECT_TRUE(FramesUntil([&] { return errors.size() == 1; }));
    EXPECT_EQ(manager.SocketState(), eSocketHelperState::eDisconnected);
    Connect();
    NetWorkService::s_OnSocketError(service, {NetRet::NS_RET_RECV_REMOTE_CLOSE, SocketCode::SocketError, "closed", 1});
    EXPECT_TRUE(FramesUntil([&] { return errors.size() == 2; }));
    EXPECT_EQ(manager.SocketState(), eSocketHelperState::eCommunication);
    EXPECT_THAT(errors, ElementsAre("NS_RET_CONNECT_END_ERROR,ConnectionRefused,Connection refused,1",
                                    "NS_RET_RECV_REMOTE_CLOSE,SocketError,closed,1"));
    EXPECT_EQ(world.TakeComplaints().size(), 2u);
}

TEST_F(NetworkManagerTest, LateConnectEventDoesNotUndoADisconnect) {
    manager.Connect("127.0.0.1", server.port());
    ASSERT_TRUE(WaitUntil([&] { return service.isCommunicating(); }));
    manager.Disconnect();
    bool told = false;
    manager.onSocketCommunicateDelegate = [&](uint32_t) { told = true; };
    EXPECT_TRUE(FramesUntil([&] { return told; }));
    EXPECT_EQ(manager.SocketState(), eSocketHelperState::eDisconnected);
}

TEST_F(NetworkManagerTest, ProtocolFunctionsSendTheirFields) {
    Connect();
    int echoes = 0;
    manager.onSocketReceviePacketDelegate = [&](auto...) { return ++echoes > 0; };
    std::vector<int64_t> targets{7, 8};
    Protocol_5::Protocol_2_send(1, 2, 3, 4, 5, 6, 7, 8, targets);
    Protocol_9::Protocol_2_send(1, "a", 2, "");
    Protocol_1::Protocol_5_send(1, 2, {});
    EXPECT_THROW(Protocol_1::Protocol_5_send(1, 2, std::vector<locationStruct>(256)), BadArgument);
    EXPECT_TRUE(FramesUntil([&] { return echoes == 3; }));
    EXPECT_THAT(atServer, ElementsAre("5.2 0100020000000000000003000000040000000500000006000000070008"
                                      "0207000000000000000800000000000000",
                                      "9.3 010000000000000001006100"
                                      "02000000",
                                      "1.5 01020000"));
}

TEST_F(NetworkManagerTest, ScriptsSendPacketsToThemselvesAndPing) {
    NetworkHelper::SendSelf(*NetworkHelper::GetNetPacket(9, 4));
    Connect();
    std::vector<int> got;
    manager.Register(9, 4, [&](NetPacket& packet) {
        got.push_back(packet.ReadInt());
        got.push_back(packet.ReadInt());
    });
    auto packet = NetworkHelper::GetNetPacket(9, 4);
    packet->WriteInt(5);
    packet->WriteInt(6);
    NetworkHelper::SendSelf(*packet);
    EXPECT_TRUE(FramesUntil([&] { return !got.empty(); }));
    EXPECT_THAT(got, ElementsAre(5, 6));

    std::vector<std::string> answers;
    auto note = [&](auto& address, auto& answer, float time) { answers.push_back(address + " " + answer); };
    NetworkHelper::Ping("127.0.0.1", 0, 10, note);
    NetworkHelper::Ping("nowhere", 0.001f, 0.01f, note);
    EXPECT_TRUE(FramesUntil([&] { return answers.size() == 2; }));
    EXPECT_THAT(answers, testing::UnorderedElementsAre("127.0.0.1 127.0.0.1", "nowhere timeout"));
    EXPECT_EQ(FamilyOf(NetworkHelper::GetIPAddress(0)), AddressFamily::IPv4);
    EXPECT_EQ(NetworkHelper::GetIPAddress(7), "");
    EXPECT_EQ(NetworkHelper::GetFirstIPFromDomain("no.such.host.invalid"), std::nullopt);
    EXPECT_EQ(NetworkHelper::GetFirstIPFromDomain("localhost"), "127.0.0.1") << "even if it is also the name of ::1";

    std::vector<std::optional<std::string>> found;
    for (const char* name : {"localhost", "no.such.host.invalid"})
        NetworkHelper::FindFirstIPFromDomain(name, [&](const auto& address) { found.push_back(address); });
    EXPECT_THAT(found, IsEmpty()) << "the lookup takes place in the background";
    EXPECT_TRUE(FramesUntil([&] { return found.size() == 2; }));
    EXPECT_THAT(found, testing::UnorderedElementsAre("127.0.0.1", std::nullopt));
}

TEST(Protocols, ProtocolFunctionsReadTheirFields) {
    TestWorld world;
    auto packet = [](std::initializer_list<uint8_t> bytes) {
        PacketHolder packet = NetPoolManager::Instance().GetNetPacket(0);
        packet->BeginWrite_Test();
        for (uint8_t byte : bytes) packet->WriteByte(byte);
        packet->BeginRead_Test(0, 0);
        return packet;
    };
    int64_t handle = 0;
    std::span<const attributeStruct> changes;
    Protocol_0::Protocol_6_recv(*packet({1, 0, 0, 0, 0, 0, 0, 0, 2, 8, 1, 0, 0, 0, 9, 2, 0, 0, 0}), handle, changes);
    ASSERT_EQ(changes.size(), 2u);
    EXPECT_EQ(changes[1].attr_value, 2u);
    Protocol_0::Protocol_7_recv(*packet({0, 5}), changes);
    EXPECT_THAT(changes, IsEmpty());
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("message 0 0 is 1 bytes longer than expected"));

    std::vector<awardStruct> awards(1);
    Protocol_15::Protocol_5_recv(*packet({9, 0, 0, 0, 0, 0, 0, 0, 1, 2, 10, 0, 0, 0, 3, 0, 0, 0}), handle, awards);
    ASSERT_EQ(awards.size(), 2u);
    EXPECT_EQ(fmt::format("{} {} {} {}", handle, awards[1].type, awards[1].id, awards[1].count), "9 2 10 3");
    std::vector<int32_t> numbers(5);
    Protocol_20::Protocol_10_recv(*packet({1, 4, 0, 0, 0}), numbers);
    EXPECT_THAT(numbers, ElementsAre(4));
    std::vector<CountedPtr<otherPlayerbufferStruct>> buffs;
    EXPECT_THROW(Protocol_4::Protocol_4_recv(*packet({200, 1, 2}), buffs), PastTheEnd);
}

}  // namespace client
