#include "client/assets/pools/ObjectPool.h"
#include "client/chat/ChatTypes.h"
#include "client/chat/records/ChatPlayerInfoStruct.h"
#include "client/chat/records/ChatSettings.h"
#include "client/chat/service/ChatConfiguration.h"
#include "engine/files/BinaryWriter.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

struct ChatRecordsTest : testing::Test, ChatConfiguration {
    TestWorld world;
    ChatRecordsTest() { RegisterChatTypes(); }
    ~ChatRecordsTest() override { ForgetConfiguration(); }

    static CountedPtr<ChatStruct> MessageOf(int64_t sender) {
        CountedPtr<ChatStruct> message = ChatStruct::Create(eChatMessageType::ePublic);
        message->SetActorInfo(ChatActorInfo::Create());
        message->actorInfo()->actorID = sender;
        return message;
    }
    static void Channel(int id, const std::string& accepts, const std::string& more = "") {
        InitChannelFromLua(fmt::format(
            R"({{"config": [{{"channel": {}, "receiveChannelId": {}, "CanSpeakLength": ["20", "too long"], "RealSendLength": [30, "far too long"] {}}}]}})",
            id, accepts, more));
    }
};

TEST_F(ChatRecordsTest, MessageExtensionIsParsedOncePerJsonText) {
    CountedPtr<ChatActorInfo> sender = ChatActorInfo::Create();
    EXPECT_EQ(sender->jsonData()->appendPrefabIndex, -1);
    sender->SetJson(R"({"msgVaild": 30, "unknown": [1, {}]})");
    sender->jsonData()->SetExpirationTime();
    EXPECT_GT(*sender->jsonData()->ExpirationTime, DateTime::Now() + std::chrono::seconds(28));
    sender->jsonData()->resetPrefabIndex = 5;
    EXPECT_EQ(sender->jsonData()->GetPrefabIndex(1), 5);
    sender->SetJson(R"({"msgVaild": 0, "appendPrefabIndex": 3})");
    EXPECT_EQ(sender->jsonData()->GetPrefabIndex(1), 1);
    int extra = 0;
    EXPECT_TRUE(sender->jsonData()->GetAppendPrefabIndex(extra));
    EXPECT_EQ(extra, 3);
    sender->jsonData()->SetExpirationTime();
    EXPECT_FALSE(sender->jsonData()->ExpirationTime);
}

TEST_F(ChatRecordsTest, UnreadableExtensionsThrowOrGiveDefaults) {
    for (const char* text : {"{", "12", R"({"srvIndex": 3, "sendTime": "now"})", R"({"srvIndex": 3} x)"}) {
        CountedPtr<ChatActorInfo> sender = ChatActorInfo::Create();
        sender->SetJson(text);
        EXPECT_THROW(sender->jsonData(), FormatError) << text;
        EXPECT_EQ(sender->safeJsonData().srvIndex, 0) << text;
        EXPECT_THROW(sender->jsonData(), FormatError) << text;
    }
}

TEST_F(ChatRecordsTest, PooledSendersAreResetAndClonesAreIndependent) {
    CountedPtr<ChatActorInfo> clone;
    const ChatActorInfo* place = nullptr;
    {
        CountedPtr<ChatStruct> message = MessageOf(7);
        ChatActorInfo& sender = *message->actorInfo();
        place = &sender;
        sender.actorName = "Anna";
        sender.serverID = 3;
        sender.SetJson(R"({"msgVaild": 9})");
        sender.jsonData()->SetExpirationTime();
        sender.vipinfo->push_back(1);
        clone = sender.Clone();
        sender.vipinfo->push_back(4);
        EXPECT_EQ(clone->vipLevel(), 4);
        EXPECT_EQ(clone->jsonData()->msgVaild, 9);
    }
    EXPECT_EQ(clone->vipLevel(), 4);
    CountedPtr<ChatActorInfo> again = ChatActorInfo::Create();
    ASSERT_EQ(again.get(), place);
    EXPECT_EQ(again->actorName, "");
    EXPECT_EQ(again->serverID, 0);
    EXPECT_TRUE(again->json().empty());
    EXPECT_FALSE(again->jsonData()->ExpirationTime);
}

TEST_F(ChatRecordsTest, FullChannelDropsItsOldestMessage) {
    VisiableChatChannel channel;
    channel.MaxBuf = 3;
    const int free = ObjectRecyclablePool<ChatStruct>::pool().countInactive();
    std::vector<const ChatMessageBase*> sent;
    for (int i = 0; i < 4; ++i) {
        CountedPtr<ChatStruct> message = MessageOf(i % 2);
        sent.push_back(&*message);
        channel.Enqueue(*message);
    }
    channel.Enqueue(*SystemMessage::Create(0, "rain", ""));
    ASSERT_EQ(channel.GetMessageList().Count(), 3);
    EXPECT_EQ(channel.GetMessageList()[0], sent[2]);
    EXPECT_GE(ObjectRecyclablePool<ChatStruct>::pool().countInactive(), std::min(free, 1));
    channel.RemoveByActorID(0);
    EXPECT_EQ(channel.GetMessageList().Count(), 2);
    channel.MaxBuf = 0;
    CountedPtr<ChatStruct> unkept = MessageOf(1);
    channel.Enqueue(*unkept);
    EXPECT_EQ(unkept->ReferencedCount(), 1);
}

TEST_F(ChatRecordsTest, ScriptsConfigureTheChannels) {
    Channel(1, R"([1, 2, "3"])",
            R"(, "MaxBuf": 5, "isShow": true, "cdTime": 10, "cdTimeStr": "{0} s", "channelicon": "w")");
    const VisiableChatChannel& general = *FindChannel(1);
    EXPECT_EQ(general.AcceptChannels, (std::vector{1, 2, 3}));
    EXPECT_EQ(general.CanSpeakLength.limit, 20);
    EXPECT_EQ(general.RealSendLength.notice, "far too long");
    EXPECT_TRUE(general.IsShow && !general.CanSpeak && general.CDTime == 10 && general.MaxBuf == 5);
    Channel(4, "[4]", R"(, "MaxPrivateChatBuf": 7)");
    EXPECT_EQ(privateTalkSize(), 7);
    EXPECT_THROW(Channel(4, "[]"), DuplicateKey);
    EXPECT_THROW(Channel(5, "[1.5]"), FormatError);
    EXPECT_THROW(InitChannelFromLua(R"({"config": [{"channel": 6}]})"), FormatError);
    EXPECT_EQ(mChatMessageBuffer.size(), 2u);
    FindChannel(1)->Enqueue(*MessageOf(12));
    DumpMessageBuffer();
    const std::vector<std::string> dump = world.TakeComplaints();
    EXPECT_EQ(dump.size(), 2u) << "a single entry would be too long for the log";
    EXPECT_NE(dump.at(0).find("\"actorInfo\": \"12 "), std::string::npos);
}

TEST_F(ChatRecordsTest, NoticeListsOfUnequalLengthAreRejected) {
    InitSysShowPos({1, 2}, {1, 2}, {0x20, 0x10}, {true, false}, {0, 5});
    EXPECT_THROW(InitSysShowPos({1, 2, 3}, {1, 2, 3}, {0, 0, 0}, {true, true}, {0, 0, 0}), BadArgument);
    EXPECT_THROW(InitSysShowPos({1}, {1}, {40000}, {true}, {0}), OverflowError);
    EXPECT_EQ(NoticeTypeDic.At(2)->simpleChatCD, 5);
    EXPECT_EQ(SystemMessage::Create(1, "a", "")->show_pos, 0x20);
    EXPECT_THROW(SystemMessage::Create(9, "a", ""), KeyNotFound);
    RegisterLianFuName({"North", "South"});
    EXPECT_EQ(GetLianFuName(2) + GetLianFuName(0) + GetLianFuName(3), "South");
}

TEST_F(ChatRecordsTest, SenderFieldsAreReadInOrder) {
    NetPacket packet;
    packet.BeginWrite_Test();
    packet.WriteInt64(10044);
    packet.WriteInt(3);
    packet.WriteString("安娜");
    packet.WriteUShort(60);
    packet.WriteByte(2);
    packet.WriteInt(301);
    packet.WriteInt64(5);
    packet.WriteByte(1);
    packet.WriteByte(4);
    packet.WriteString("{}");
    packet.BeginRead_Test(9, 1);
    PacketCursor in(packet);
    CountedPtr<ChatActorInfo> sender = ChatPlayerInfoStruct::CreateChatPlayInfoStruct(in).ToActorInfo();
    EXPECT_EQ(in.left(), 0u);
    EXPECT_EQ(fmt::format("{} {} {} {} {} {} {} {}", sender->actorID, sender->serverID, sender->actorName,
                          sender->actorlevel, sender->Job, sender->icon, sender->vipLevel(), sender->json()),
              "10044 3 安娜 60 2 301 4 {}");
}

TEST_F(ChatRecordsTest, TruncatedSettingsFileThrows) {
    BinaryWriter out;
    for (int value : {1, 5, 6, 0, 1, /* channel */ 2, 10, 1, 100, 30, 2, 1, 7, /* most */ 40, 3}) out.Write<int>(value);
    ChatSettings settings;
    BinaryReader whole(out.bytes());
    settings.Read(whole);
    EXPECT_EQ(settings.flags.at(5), 6);
    EXPECT_EQ(settings.channel_settings.at(2).recv_channel, (std::vector{1, 7}));
    EXPECT_EQ(std::exchange(ChatSettings::MaxEmot, 8), 3);
    for (size_t length = 0; length < out.bytes().size(); length += 4) {
        BinaryReader part(ByteView(out.bytes()).first(length));
        EXPECT_ANY_THROW(ChatSettings().Read(part)) << length;
    }
    ChatSettings::MaxEmot = 8;
}

}  // namespace
}  // namespace client
