#include "sample/server/Listener.h"

#include <gtest/gtest.h>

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

}  // namespace
}  // namespace sample
