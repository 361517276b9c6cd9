#include <gmock/gmock.h>

#include "client/net/Encrypt.h"
#include "client/net/NetPoolManager.h"
#include "engine/core/Errors.h"
#include "engine/files/Checksum.h"

namespace client {

using testing::HasSubstr;

Bytes Written(const std::function<void(NetPacket&)>& write) {
    NetPacket packet;
    packet.BeginWrite_Test();
    write(packet);
    EXPECT_TRUE(packet.IsValid());
    return Bytes(packet.frame().begin() + NetPacket::HEADER_LENGTH, packet.frame().end());
}

TEST(NetBitStream, ValuesAreWrittenLittleEndian) {
    struct Case {
        std::function<void(NetPacket&)> write;
        Bytes bytes;
    } cases[] = {
        {[](NetPacket& p) { p.WriteInt(5); }, {5, 0, 0, 0}},
        {[](NetPacket& p) { p.WriteBool(true); }, {1}},
        {[](NetPacket& p) { p.WriteUInt64(std::string("1ff")); }, {0xff, 1, 0, 0, 0, 0, 0, 0}},
        {[](NetPacket& p) { p.WriteFloat(1); }, {0, 0, 0x80, 0x3f}},
        {[](NetPacket& p) { p.WriteString(""); }, {0, 0, 0}},
        {[](NetPacket& p) { p.WriteString("ü"); }, {2, 0, 0xc3, 0xbc, 0}},
        {[](NetPacket& p) { p.WriteVarUInt32(300); }, {0xac, 2}},
        {[](NetPacket& p) { p.WriteVarSInt32(-1); }, {1}},
        {[](NetPacket& p) { p.WriteVarSInt32(INT_MAX); }, {0xfe, 0xff, 0xff, 0xff, 0x0f}},
        {[](NetPacket& p) { p.WriteVarSInt32(INT_MIN); }, {0xff, 0xff, 0xff, 0xff, 0x0f}},
    };
    for (auto& c : cases) EXPECT_EQ(Written(c.write), c.bytes) << "case " << &c - cases;
}

TEST(NetBitStream, WrittenValuesAreReadBack) {
    NetPacket packet;
    packet.BeginWrite_Test();
    packet.WriteShort(-2);
    packet.WriteString("");
    packet.WriteString("Wächter");
    packet.WriteVarSInt64(INT64_MIN);
    packet.WriteVarUInt32(0xffffffff);
    packet.WriteByte(7);
    packet.BeginRead_Test(1, 2);
    EXPECT_EQ(packet.ReadShort(), -2);
    EXPECT_EQ(packet.ReadString(), "");
    EXPECT_EQ(packet.ReadString(), "Wächter");
    EXPECT_EQ(packet.ReadVarSInt64(), INT64_MIN);
    EXPECT_EQ(packet.ReadVarUInt32(), 0xffffffff);
    EXPECT_EQ(packet.ReadByte(), 7);
    EXPECT_THROW(packet.ReadByte(), PastTheEnd);
    packet.Seek(SEEK_END, 10);
    EXPECT_EQ(packet.dataPtr(), packet.DataLength());
    packet.Seek(SEEK_SET, -3);
    EXPECT_EQ(packet.dataPtr(), 0);
}

TEST(NetBitStream, MalformedNumbersThrow) {
    NetPacket packet;
    packet.BeginWrite_Test();
    for (int i = 0; i < 10; ++i) packet.WriteByte(0xff);
    packet.BeginRead_Test(1, 2);
    EXPECT_THROW(packet.ReadVarUInt32(), FormatError);
    packet.Seek(SEEK_SET, 0);
    EXPECT_THROW(packet.ReadVarUInt64(), FormatError);
    EXPECT_THROW(packet.WriteInt64(std::string("xyz")), FormatError);
}

TEST(NetBitStream, WritingWithoutRoomInvalidatesThePacket) {
    NetPacket reading;
    reading.WriteInt(1);
    EXPECT_FALSE(reading.IsValid());

    for (size_t receivedBefore : {14, 100'000}) {
        NetPacket full;
        full.UnPacket(Bytes(receivedBefore));
        full.Reset();
        full.BeginWrite_Test();
        for (int i = 0; i < 32768 / 8; ++i) full.WriteInt64(i);
        EXPECT_TRUE(full.IsValid());
        full.WriteVarUInt32(1);
        EXPECT_FALSE(full.IsValid());
        EXPECT_EQ(full.DataLength(), 32768);
    }

    NetPacket text;
    text.BeginWrite_Test();
    text.WriteString(std::string(65536, 'x'));
    EXPECT_FALSE(text.IsValid());
    EXPECT_EQ(text.DataLength(), 0);
}

TEST(NetPacket, FramesContainTagLengthAndChecksums) {
    EXPECT_EQ(Utils::CRC16Calc(AsBytes("123456789")), 0x2189);
    PacketHolder packet = NetPoolManager::Instance().GetNetPacket(1, 2, 1);
    packet->Packet(Encrypt());
    ByteView frame = packet->frame();
    EXPECT_EQ(ToHex(frame.first(10)), "eecc000006000000e13e");
    EXPECT_EQ(ToHex(frame.subspan(12)), "010000000102");

    Encrypt key;
    key.SetSelfSalt(0);
    EXPECT_EQ(key.GetSelfSalt(), 0);
    key.SetTargetSalt(77);
    EXPECT_NE(key.GetSelfSalt(), 0);
    EXPECT_TRUE(key.IsKeyCrcCorrect(uint16_t(key.GetKeyCRC())));
    Bytes plain(frame.begin(), frame.end());
    packet->Packet(key);
    Bytes mixed(frame.begin(), frame.end());
    for (int i = 0; i < 4; ++i) plain[size_t(8 + i)] ^= uint8_t(key.GetKey() >> (8 * i));
    EXPECT_EQ(mixed, plain);
}

TEST(NetPacket, ReadsPastTheEndNameTheMessage) {
    Bytes frame(14);
    frame[12] = 5;
    frame[13] = 7;
    NetPacket packet;
    packet.UnPacket(frame);
    try {
        packet.ReadByte();
        FAIL();
    } catch (const PastTheEnd& e) {
        EXPECT_THAT(e.what(), HasSubstr("read excess sys=5 func=7 read=1 where=2 size=2 arg=0"));
    }
    packet.UnPacket(Bytes(1000));
    EXPECT_EQ(packet.ByteLength(), 1128);
}

struct Sized {
    int size;
    int ByteLength() const { return size; }
};

TEST(MemoryObjectPoolManager, PoolReturnsTheBestFittingPacket) {
    struct Case {
        std::vector<int> pooled;
        int wanted, given;
    } cases[] = {{{256}, 600, 256},
                 {{1100}, 600, 1100},
                 {{1100, 256}, 0, 256},
                 {{300, 1100}, 100, 300},
                 {{300, 1100}, 2000, 1100}};
    for (auto& c : cases) {
        MemoryObjectPoolManager<Sized> pool(256, 5, 64);
        for (int size : c.pooled) pool.Push(std::make_unique<Sized>(size));
        EXPECT_EQ(pool.Pop(c.wanted)->size, c.given) << "case " << &c - cases;
    }
    MemoryObjectPoolManager<Sized> pool(256, 5, 64);
    EXPECT_EQ(pool.Pop(0), nullptr);
    pool.Push(std::make_unique<Sized>(2048));
    EXPECT_THAT(pool.PrintPool(), HasSubstr("\tindex=0 above=1024 count=1 dataSize=2048 (2.0kb)\n"));
}

TEST(NetPoolManager, PoolKeepsPacketsUpToItsSizeLimit) {
    NetPoolManager pool;
    auto packet = std::make_unique<NetPacket>();
    packet->InitBuffer(NetPoolManager::netPacketPoolByteMax + 1);
    pool.RecycleNetPacket(std::move(packet));
    EXPECT_EQ(pool.PacketPoolCount(), 0) << "a packet larger than the limit must not fill the pool";
    packet = std::make_unique<NetPacket>();
    packet->InitBuffer(NetPoolManager::netPacketPoolByteMax);
    pool.RecycleNetPacket(std::move(packet));
    pool.RecycleNetPacket(std::make_unique<NetPacket>());
    EXPECT_EQ(pool.PacketPoolCount(), 1);
    EXPECT_EQ(pool.PacketPoolSize(), NetPoolManager::netPacketPoolByteMax);
}

}  // namespace client
