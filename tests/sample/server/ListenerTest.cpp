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
        if (++served == 1) connection.Read();  // keeps the connection, and so its descriptor, open
    });
    const sockaddr_in address{
        .sin_family = AF_INET, .sin_port = htons(listener.port()), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    const auto connectTo = [&](int client) {
        return connect(client, reinterpret_cast<const sockaddr*>(&address), sizeof address);
    };
    // The first connection lets the sanitizers check the types that are involved. They need free descriptors for that.
    const int first = socket(AF_INET, SOCK_STREAM, 0);
    EXPECT_EQ(connectTo(first), 0);
    EXPECT_TRUE(WaitUntil([&] { return served == 1; }));
    const int client = socket(AF_INET, SOCK_STREAM, 0);
    rlimit before;
    getrlimit(RLIMIT_NOFILE, &before);
    const rlimit full{rlim_t(client) + 1, before.rlim_max};  // the client's descriptor was the lowest free one
    setrlimit(RLIMIT_NOFILE, &full);
    const int connected = connectTo(client);
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    const int servedWhileFull = served;
    setrlimit(RLIMIT_NOFILE, &before);
    EXPECT_EQ(connected, 0);
    EXPECT_EQ(servedWhileFull, 1);
    EXPECT_TRUE(WaitUntil([&] { return served == 2; }));
    close(client);
    close(first);
}

}  // namespace
}  // namespace sample
