#include "sample/server/Listener.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/net/TcpSocket.h"
#include "tests/FullErrors.h"
#include "tests/WaitUntil.h"

namespace sample {
namespace {

TEST(Listener, KeepsServingAfterAnErrorThatCannotBePrinted) {
    const FullErrors full;
    std::atomic<int> served = 0;
    Listener listener(0, [&](Connection&) {
        ++served;
        throw std::runtime_error("a frame without its tag");
    });
    for (int count = 1; count <= 2; ++count) {
        engine::TcpSocket line("127.0.0.1", listener.port());
        line.Connect([](const engine::SocketFault&) {});
        EXPECT_TRUE(WaitUntil([&] { return served == count; }));
    }
}

TEST(Listener, AcceptsConnectionsAgainWhenTooManyFilesWereOpen) {
    std::atomic<int> served = 0;
    Listener listener(0, [&](Connection& connection) {
        ++served;
        connection.Read();  // keeps the connection, and so its descriptor, until the client leaves
    });
    const sockaddr_in address{
        .sin_family = AF_INET, .sin_port = htons(listener.port()), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    const std::array clients{socket(AF_INET, SOCK_STREAM, 0), socket(AF_INET, SOCK_STREAM, 0),
                             socket(AF_INET, SOCK_STREAM, 0)};
    const auto connects = [&](size_t client) {
        return connect(clients[client], reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0;
    };
    EXPECT_TRUE(connects(0));
    EXPECT_TRUE(WaitUntil([&] { return served == 1; }));
    rlimit before;
    getrlimit(RLIMIT_NOFILE, &before);
    const rlimit full{3, before.rlim_max};
    setrlimit(RLIMIT_NOFILE, &full);
    // The listener may already have a descriptor for the second client, but has none for the third. There are no
    // EXPECTs until the limit is lifted, since the sanitizers need descriptors for them, too.
    const bool areConnected = connects(1) && connects(2);
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    const int servedWhileFull = served;
    setrlimit(RLIMIT_NOFILE, &before);
    EXPECT_TRUE(areConnected);
    EXPECT_LT(servedWhileFull, 3);
    EXPECT_TRUE(WaitUntil([&] { return served == 3; }));
    for (const int client : clients) close(client);
}

TEST(Listener, ClosesConnectionsThatItCannotStartAThreadFor) {
    std::atomic<int> served = 0;
    Listener listener(0, [&](Connection&) { ++served; });
    const sockaddr_in address{
        .sin_family = AF_INET, .sin_port = htons(listener.port()), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    const auto connectUntilClosed = [&] {
        const int client = socket(AF_INET, SOCK_STREAM, 0);
        EXPECT_EQ(connect(client, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
        char byte;
        EXPECT_LE(recv(client, &byte, 1, 0), 0);
        close(client);
    };
    pthread_attr_t usual, tooLarge;
    pthread_getattr_default_np(&usual);
    pthread_attr_init(&tooLarge);
    pthread_attr_setstacksize(&tooLarge, size_t(1) << 47);  // more than a process can address
    ASSERT_EQ(pthread_setattr_default_np(&tooLarge), 0);
    connectUntilClosed();
    pthread_setattr_default_np(&usual);
    EXPECT_EQ(served, 0);
    connectUntilClosed();
    EXPECT_EQ(served, 1);
}

}  // namespace
}  // namespace sample
