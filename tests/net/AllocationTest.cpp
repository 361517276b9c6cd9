// Sending and receiving small packets must not allocate memory for each packet.
#if !__has_feature(thread_sanitizer)
#include <gtest/gtest.h>

#include "client/net/NetPoolManager.h"
#include "tests/CountAllocations.h"

namespace client {

TEST(Allocations, PacketsPassThroughTheQueuesWithoutAllocating) {
    auto round = [&](int packets) {
        for (int i = 0; i < packets; ++i) {
            PacketHolder packet = NetPoolManager::Instance().GetNetPacket(1, 2, i);
            packet->WriteInt(i);
            packet->BeginRead_Test(1, 2);
            NetPoolManager::Instance().AddRecvPacket(std::move(packet));
        }
        int64_t sum = 0;
        while (PacketHolder packet = NetPoolManager::Instance().GetRecvPacket()) {
            packet->Unwind();
            sum += packet->ReadInt();
        }
        EXPECT_EQ(sum, int64_t(packets) * (packets - 1) / 2);
    };
    round(1000);
    int64_t before = allocations;
    for (int i = 0; i < 100; ++i) round(1000);
    EXPECT_EQ(allocations - before, 0);
}

}  // namespace client
#endif
