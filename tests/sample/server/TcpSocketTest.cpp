#include "engine/net/TcpSocket.h"

#include <gmock/gmock.h>

#include <future>
#include <thread>

#include "engine/core/Errors.h"
#include "engine/net/Network.h"
#include "sample/server/Listener.h"
#include "tests/WaitUntil.h"

namespace engine {

using sample::Connection;
using sample::Listener;

struct TcpSocketTest : testing::Test {
    template <class F>
    static SocketFault Wait(F start) {
        auto promise = std::make_shared<std::promise<SocketFault>>();
        start([promise](const SocketFault& fault) { promise->set_value(fault); });
        return promise->get_future().get();
    }
    static SocketFault Connect(TcpSocket& socket) {
        return Wait([&](auto done) { socket.Connect(done); });
    }
    static std::string ReadAll(TcpSocket& socket) {
        std::string text;
        for (;;) {
            SocketFault fault = Wait([&](auto done) { socket.WhenReadable(done); });
            uint8_t buffer[100];
            size_t count = fault ? 0 : socket.ReadSome(buffer, fault);
            if (fault.code == SocketCode::WouldBlock) continue;  // The system may wake a reader without data.
            if (fault) text += NameOf(fault.code);
            if (count == 0) return text;
            text.append(reinterpret_cast<char*>(buffer), count);
        }
    }
};

TEST_F(TcpSocketTest, SocketSendsAndReceivesUntilTheOtherSideCloses) {
    Listener echo(0, [](Connection& connection) {
        std::string all;
        while (all.size() < 6) all += connection.Read();
        connection.SetPace({.pieceSize = 1});
        connection.Write(all);
    });
    TcpSocket socket("127.0.0.1", echo.port());
    EXPECT_FALSE(Connect(socket));
    EXPECT_TRUE(socket.isConnected());
    std::string first = "abc";
    EXPECT_FALSE(Wait([&](auto done) { socket.SendAsync(AsBytes(first), done); }));
    EXPECT_FALSE(socket.Send(AsBytes("def")));
    EXPECT_EQ(ReadAll(socket), "abcdef");
    EXPECT_FALSE(socket.isConnected());
}

TEST_F(TcpSocketTest, SocketErrorsCarryTheirErrorCode) {
    int freePort = Listener(0, [](Connection&) {}).port();
    TcpSocket refused("127.0.0.1", freePort);
    SocketFault fault = Connect(refused);
    EXPECT_EQ(NameOf(fault.code), "ConnectionRefused");
    EXPECT_EQ(fault.text, "Connection refused");
    EXPECT_EQ(NameOf(refused.Send(AsBytes("x")).code), "Shutdown");
    EXPECT_THROW(TcpSocket("localhost", 1), BadArgument);
    EXPECT_EQ(NameOf(SocketCode(12345)), "12345");
}

TEST_F(TcpSocketTest, RefusedSocketConnectsOnceTheServerIsThere) {
    const uint16_t port = Listener(0, [](Connection&) {}).port();
    TcpSocket socket("127.0.0.1", port);
    EXPECT_TRUE(Connect(socket));
    Listener late(port, [](Connection& connection) { connection.Write("hello"); });
    const SocketFault fault = Connect(socket);
    EXPECT_FALSE(fault) << fault.text;
    EXPECT_EQ(ReadAll(socket), "hello");
}

TEST_F(TcpSocketTest, SilenceAndStuckSendsTimeOut) {
    std::promise<void> over;
    Listener silent(0, [&, end = over.get_future().share()](Connection&) { end.wait(); });
    TcpSocket socket("127.0.0.1", silent.port(), {.sendMs = 100, .receiveMs = 50});
    ASSERT_FALSE(Connect(socket));
    EXPECT_EQ(ReadAll(socket), "TimedOut");
    EXPECT_EQ(NameOf(socket.Send(Bytes(50'000'000)).code), "TimedOut");
    over.set_value();
}

TEST_F(TcpSocketTest, DeadNetworkBreaksTheConnectionButABusyServerDoesNot) {
    const auto pause = [] { std::this_thread::sleep_for(std::chrono::milliseconds(3500)); };
    Listener busy(0, [&](Connection& connection) {
        pause();
        connection.Write("late");
    });
    Listener lost(0, [&](Connection& connection) {
        connection.LoseNetwork();
        pause();
    });
    TcpSocket toBusy("127.0.0.1", busy.port(), {.unreachableMs = 1000});
    TcpSocket toLost("127.0.0.1", lost.port(), {.unreachableMs = 1000});
    ASSERT_FALSE(Connect(toBusy));
    ASSERT_FALSE(Connect(toLost));
    EXPECT_EQ(ReadAll(toLost), "TimedOut");
    EXPECT_EQ(ReadAll(toBusy), "late");
}

TEST_F(TcpSocketTest, SendsOfSeveralThreadsAreNotMixed) {
    constexpr size_t size = 8'000'000;  // This is more than the system's buffers take at once.
    std::promise<std::string> arrived;
    Listener slow(0, [&](Connection& connection) {
        std::string all;
        for (std::string more; all.size() < 3 * size && !(more = connection.Read()).empty();) all += more;
        arrived.set_value(std::move(all));
    });
    TcpSocket socket("127.0.0.1", slow.port(), {.sendMs = 20000});
    ASSERT_FALSE(Connect(socket));
    const Bytes a(size, 'a'), b(size, 'b'), c(size, 'c');
    std::thread first([&] { EXPECT_FALSE(socket.Send(a)); }), second([&] { EXPECT_FALSE(socket.Send(b)); });
    EXPECT_FALSE(Wait([&](auto done) { socket.SendAsync(c, done); }));
    first.join();
    second.join();
    std::string all = arrived.get_future().get();
    EXPECT_EQ(all.size(), 3 * size);
    all.erase(std::unique(all.begin(), all.end()), all.end());
    EXPECT_EQ(all.size(), 3u) << all.substr(0, 20);
}

TEST_F(TcpSocketTest, ReadSomeNeverBlocks) {
    Listener quiet(0, [](Connection& connection) { connection.Read(); });
    TcpSocket socket("127.0.0.1", quiet.port());
    SocketFault fault = Wait([&](auto done) {
        socket.Connect(done);
        uint8_t byte;
        SocketFault early;
        EXPECT_EQ(socket.ReadSome({&byte, 1}, early), 0u);
        EXPECT_EQ(NameOf(early.code), "WouldBlock");
    });
    EXPECT_FALSE(fault) << fault.text;
}

TEST_F(TcpSocketTest, ClosingAbortsPendingReadsAndSends) {
    Listener slow(0, [](Connection& connection) {
        for (;;) connection.Read(1000);
    });
    const Bytes much(50'000'000);
    std::promise<SocketFault> readable, sent;
    {
        TcpSocket socket("127.0.0.1", slow.port());
        ASSERT_FALSE(Connect(socket));
        socket.WhenReadable([&](const SocketFault& fault) { readable.set_value(fault); });
        socket.SendAsync(much, [&](const SocketFault& fault) { sent.set_value(fault); });
    }
    EXPECT_EQ(NameOf(readable.get_future().get().code), "OperationAborted");
    EXPECT_EQ(NameOf(sent.get_future().get().code), "OperationAborted");
}

TEST(Network, AddressesOfThisMachineAreFound) {
    EXPECT_THAT(LookUpHost("localhost"), testing::Contains(testing::AnyOf("127.0.0.1", "::1")));
    EXPECT_THAT(LookUpHost("no.such.host.invalid"), testing::IsEmpty());
    EXPECT_EQ(FamilyOf("::1"), AddressFamily::IPv6);
    EXPECT_EQ(FamilyOf("example.com"), std::nullopt);
    std::vector<std::string> all;
    for (auto& interface : NetworkInterfaces())
        all.insert(all.end(), interface.addresses.begin(), interface.addresses.end());
    EXPECT_THAT(all, testing::Contains("127.0.0.1"));
}

TEST(Network, ThisMachineAnswersAPing) {
    Ping ping("127.0.0.1"), never("no address");
    EXPECT_TRUE(WaitUntil([&] { return ping.isDone(); }));
    EXPECT_GE(ping.milliseconds(), 0);
    EXPECT_FALSE(never.isDone());
}

}  // namespace engine
