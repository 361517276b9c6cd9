#include "ChatWorld.h"

#include "client/chat/ui/ChatWindow.h"
#include "client/files/DataLoader.h"
#include "client/frame/contracts/PlayerNotices.h"
#include "client/script/UserLocalSetting.h"
#include "client/ui/sprites/SpriteConfig.h"

namespace client {
namespace {

struct ChatServiceTest : testing::Test {
    ChatWorld client;
    ChatInterface& chat = client.chat;
    std::vector<std::string> notices;

    ChatServiceTest() {
        client.Start();
        client.Run(R"(
            heard = ""
            local function Write(name) return function(self, ...)
                local parts = {name}
                for i = 1, select("#", ...) do parts[i + 1] = tostring((select(i, ...))) end
                heard = heard .. table.concat(parts, " ") .. "|"
            end end
            Chat = setmetatable({}, {__index = function() return nil end})
            for _, name in ipairs{"OnShowDialog", "OnPublicSend", "OnPrivateSend", "OnPirvateReceive", "OnPublicReceive",
                                  "ShowXiaoXiTongZhi2", "HideXiapXiTongZhi2", "OnBan"} do Chat[name] = Write(name) end
            ChatInterface.BindLua("Chat"))");
        PlayerNotices::SendPlayerNotify = [this](const std::string& text) { notices.push_back(text); };
    }
    ~ChatServiceTest() override {
        PlayerNotices::SendPlayerNotify = [](const std::string&) {};
    }

    std::string Heard() {
        std::string heard = client.Eval("heard");
        client.Run("heard = ''");
        return heard;
    }
    std::string Notice() { return notices.empty() ? "" : std::exchange(notices, {}).back(); }
};

// ---- messages to all

TEST_F(ChatServiceTest, MessageAppearsInEveryChannelThatAcceptsIt) {
    client.Public(1, 7, "hello");
    client.Public(1, 7, "buy!", 1);  // Broadcasts only go to the scripts.
    client.Public(1, 7, "for others", 0, "", 31);
    EXPECT_EQ(client.Channel(1) + client.Channel(100) + client.Channel(0), "hello|hello|");
    EXPECT_EQ(Heard(), "OnPublicReceive true 1 0 7 Anna hello 2 false|OnPublicReceive true 1 1 7 Anna buy! 2 false|");
    client.Run("ChatInterface.RefreshBlackList({Int64(7)})");
    client.Public(1, 7, "again");
    client.Public(1, 7, "buy!!", 1);
    EXPECT_EQ(client.Channel(1), "hello|");
    EXPECT_EQ(Heard(), "OnPublicReceive true 1 1 7 Anna buy!! 2 false|");
}

TEST_F(ChatServiceTest, ScriptsGetNamesWithoutMarkup) {
    client.Private(7, "hi", 0, "<size=600>X\n[Anna]: hm");
    EXPECT_THAT(Heard(), testing::HasSubstr(" 7 ＜size=600＞X [Anna]: hm hi "));
}

TEST_F(ChatServiceTest, OfflineMessagesAreAddedOncePerChannel) {
    auto offline = [&](std::vector<std::pair<int, std::string>> messages) {
        client.Begin().WriteByte(uint8_t(messages.size()));
        for (auto& [channel, text] : messages) client.WritePublic(channel, 8, text, 0, "", 0);
        client.packet.BeginRead_Test(9, 11);
        ChatInterface::Recv_OfflineMsg(client.packet);
    };
    offline({{1, "a"}, {1, "b"}});
    offline({{1, "c"}});
    EXPECT_EQ(client.Channel(1), "a|b|");
    chat.ScriptLeaveGameState("");
    EXPECT_EQ(client.Channel(1), "");
    offline({{1, "d"}});
    EXPECT_EQ(client.Channel(1), "d|");
}

TEST_F(ChatServiceTest, MalformedMessagesAndScriptErrorsDoNotStopTheChat) {
    client.Public(1, 7, "broken", 0, "{{{");
    client.Public(1, 7, "wild", 0, R"({"resetPrefabIndex": 99999, "appendPrefabIndex": -7, "sendTime": 1e99})");
    client.Public(1, 7, "fine");
    EXPECT_EQ(client.Channel(1), "broken|wild|fine|");
    client.Run("Chat.OnPublicReceive = function() error('script') end ChatInterface.BindLua('Chat')");
    client.Public(1, 7, "after");
    EXPECT_EQ(client.world.TakeComplaints().size(), 1u);
    EXPECT_EQ(client.Channel(1), "broken|wild|fine|after|");
}

TEST_F(ChatServiceTest, SystemMessageTypeSelectsItsChannelOrADialog) {
    client.Run(R"(ChatInterface.PutSystemMessageMySelf(0, 3, "rain", "")
                  ChatInterface.PutSystemMessageMySelf(31, 3, "for others", "")
                  ChatInterface.PutSystemMessageMySelf(0, 9, "unknown", "")
                  ChatInterface.PutSystemMessageMySelf(0, 5, "a gift!", ""))");
    EXPECT_EQ(client.Channel(0) + client.Channel(100), "rain|rain|");
    EXPECT_EQ(Heard(), "OnShowDialog 48 a gift!|");
    EXPECT_THROW(client.Run("ChatInterface.PutSystemMessageMySelf(0, 300, 'x', '')"), ScriptError);
}

TEST_F(ChatServiceTest, BanRemovesAllMessagesOfThePlayer) {
    client.Public(1, 7, "bad");
    client.Public(1, 8, "good");
    client.Private(7, "bad");
    Heard();
    client.Begin().WriteInt64(7);
    client.packet.BeginRead_Test(9, 13);
    ChatInterface::Recv_9_13Msg(client.packet);
    EXPECT_EQ(client.Channel(1) + client.Talk(7), "good|");
    EXPECT_EQ(Heard(), "OnBan 7|");
}

TEST_F(ChatServiceTest, MessagesThatAreTooLongArriveWithAWarning) {
    const auto receive = [&](uint8_t message, void (*handler)(NetPacket&)) {
        client.packet.WriteByte(0);
        client.packet.BeginRead_Test(9, message);
        handler(client.packet);
    };
    client.Begin();
    client.WritePublic(1, 7, "hello", 0, "", 0);
    receive(1, ChatInterface::Recv_PublicChatMsg);
    client.Begin();
    client.WriteSender(7, "Anna");
    client.packet.WriteString("hi");
    client.packet.WriteInt(0);
    receive(3, ChatInterface::Recv_PrivateMsg);
    EXPECT_EQ(client.Channel(1) + client.Talk(7), "hello|hi|");
    EXPECT_THAT(client.world.TakeComplaints(), testing::ElementsAre("message 9 1 is 1 bytes longer than expected",
                                                                    "message 9 3 is 1 bytes longer than expected"));
}

// ---- sending

TEST_F(ChatServiceTest, LongOrTooFrequentMessagesAreNotSent) {
    client.Configure(6, "[6]", R"(, "cdTime": 10)");
    auto say = [&](const std::string& text, const std::string& typed = "") {
        return ChatInterface::Req_SendPublicMsg(6, text, false, 0, typed);
    };
    // The channel's last message counts as sent at time 0, so its cool-down isn't over yet.
    EXPECT_FALSE(say("hello"));
    client.world.Frame(10);
    EXPECT_FALSE(say("hello", "longer than five"));
    EXPECT_EQ(Notice(), "typed too much");
    EXPECT_FALSE(say(std::string(41, 'x')));
    EXPECT_EQ(Notice(), "sent too much");
    EXPECT_TRUE(say("hello", "<a;Moon Blade;#fff;x,1;/>"));
    client.world.Frame(8.4f);
    EXPECT_FALSE(say("again"));
    EXPECT_EQ(Notice(), "wait 2");
    EXPECT_TRUE(ChatInterface::Req_SendPublicMsg(6, "paid", true, 0, ""));
    EXPECT_TRUE(say("@gm"));
    client.world.Frame(9.6f);
    EXPECT_TRUE(say("again"));
    EXPECT_FALSE(ChatInterface::Req_SendPublicMsg(77, "nobody there", false, 0, ""));
    EXPECT_EQ(client.world.TakeComplaints().size(), 1u);
    EXPECT_EQ(Heard(),
              "OnPublicSend false 6|OnPublicSend false 6|OnPublicSend false 6|OnPublicSend true 6|OnPublicSend false "
              "6|OnPublicSend true 6|OnPublicSend true 6|OnPublicSend true 6|OnPublicSend false 77|");
}

TEST_F(ChatServiceTest, OwnPrivateMessageAppearsOnceTheServerConfirmsIt) {
    CountedPtr<ChatActorInfo> anna = ChatActorInfo::Create(), bob = ChatActorInfo::Create();
    anna->actorID = 7;
    anna->actorName = "Anna";
    bob->actorID = 8;
    bob->actorName = "Bob";
    EXPECT_FALSE(ChatInterface::Req_SendPrivateMsg("hi", nullptr, 0, ""));
    EXPECT_EQ(Notice(), "请先选择您要发送私聊的好友哦~");
    client.Run("ChatInterface.SetPrivateChatActorIdAndName(Int64(8), 'Bob')");
    // Only the private talk with Bob is open; the message goes to Anna.
    EXPECT_TRUE(ChatInterface::Req_SendPrivateMsg("hi", anna.get(), 0, ""));
    client.Run("ChatInterface.ClearCurrentPrivate()");
    EXPECT_FALSE(ChatInterface::Req_SendPrivateMsg("", anna.get(), 0, ""));
    EXPECT_EQ(Heard(), "OnPrivateSend true 7 Anna hi|OnPrivateSend false 7 Anna |");
    client.Private(7, "are you there?");
    EXPECT_EQ(client.Talk(7), "are you there?|");
    client.Confirm(0);
    client.Confirm(7, true);
    client.Confirm(7);
    EXPECT_EQ(client.Talk(7), "are you there?|hi|");
    const auto& own = static_cast<const ChatStruct&>(*(*chat.FindTalk(7))[1]);
    EXPECT_TRUE(own.isPrivateOfflineMsg);
    EXPECT_GT(own.id, (*chat.FindTalk(7))[0]->id);
    EXPECT_EQ(client.Talk(8), "none");

    // Several messages may await confirmation, also to players whose talk isn't open, for example a voice message
    // recognised late.
    for (const char* text : {"one", "two"}) EXPECT_TRUE(ChatInterface::Req_SendPrivateMsg(text, anna.get(), 0, ""));
    EXPECT_TRUE(ChatInterface::Req_SendPrivateMsg("Bob?", bob.get(), 0, ""));
    for (const int64_t partner : {7, 7, 8, 8}) client.Confirm(partner);
    EXPECT_EQ(client.Talk(7) + client.Talk(8), "are you there?|hi|one|two|Bob?|");
    EXPECT_TRUE(ChatInterface::Req_SendPrivateMsg("lost with the connection", bob.get(), 0, ""));
    client.service.Connect("127.0.0.1", 1);
    client.service.Disconnect();
    EXPECT_TRUE(ChatInterface::Req_SendPrivateMsg("three", bob.get(), 0, ""));
    client.Confirm(8);
    EXPECT_EQ(client.Talk(8), "Bob?|three|");
}

// The server confirms messages in their order and doesn't report those that it refuses.
TEST_F(ChatServiceTest, RefusedMessageDoesNotShiftLaterConfirmations) {
    const CountedPtr<ChatActorInfo> anna = ChatActorInfo::Create();
    anna->actorID = 7;
    const auto say = [&](const char* text) { ChatInterface::Req_SendPrivateMsg(text, anna.get(), 0, ""); };
    say("x");
    for (const char* text : {"one", "two", "three"}) {
        say(text);
        client.Confirm(7);
    }
    EXPECT_EQ(client.Talk(7), "none") << "its confirmation may still come";
    client.world.Frames(2, 4);
    EXPECT_EQ(client.Talk(7), "one|two|three|");
    for (const char* text : {"four", "five"}) say(text);
    client.world.Frames(2, 4);  // The connection is slow.
    for (int answer = 0; answer < 2; ++answer) client.Confirm(7);
    EXPECT_EQ(client.Talk(7), "one|two|three|four|five|");
}

TEST_F(ChatServiceTest, OwnMessageShowsTheSameEmoticonsAsTheReceiver) {
    SpriteAnimationLookup faces;
    faces.mSpriteAnimationLookupData["1"] = {"<quad ani={0} />", "ui/faces.ab"};
    SpriteConfig::WriteSpriteAnimation(faces, GamePath::writablePath + "/faces.bytes");
    DataLoader::loadFromBundle = false;
    SpriteConfig::Instance().ReadSpriteAnimation(GamePath::writablePath, "faces.bytes");
    DataLoader::loadFromBundle = true;
    const std::string typed = "#1#1#1#1#1#1#1#1#1#1";  // The text has more emoticons than a message may have.
    client.Private(7, typed);
    chat.GetPrivateChatMessageList();
    EXPECT_TRUE(ChatInterface::Req_SendPrivateMsg(typed, nullptr, 0, ""));
    client.Confirm(7);
    SpriteConfig::Release();
    const std::string seen = client.Talk(7);
    EXPECT_THAT(seen, testing::EndsWith("<quad ani=1 />#1#1|"));
    EXPECT_EQ(seen.substr(0, seen.size() / 2), seen.substr(seen.size() / 2));
}

// ---- private talks

TEST_F(ChatServiceTest, ChangingTheMapKeepsPrivateTalks) {
    for (int i = 0; i < 35; ++i) client.Private(7, std::to_string(i));
    const std::string talk = client.Talk(7);
    WriteUserDataHelper("1", "", "LianXiRen")
        .WriteAllBytes("LianXiRen", AsBytes("1-7-Anna-12-2024/05/01 10:00:00-True-301--True;"));
    chat.FindContact(7)->HasUnReadMsg = false;
    client.Enter(1);
    EXPECT_EQ(client.Talk(7), talk);
    EXPECT_FALSE(chat.FindContact(7)->HasUnReadMsg);
}

TEST_F(ChatServiceTest, ColourCodeInAMessageDateIsNotReadAsAnEmoticon) {
    SpriteAnimationLookup faces;
    faces.mSpriteAnimationLookupData.Add("8", {"<quad ani={0} />", ""});
    SpriteConfig::WriteSpriteAnimation(faces, GamePath::writablePath + "/" + SpriteConfig::spriteAnimationPath);
    DataLoader::loadFromBundle = false;
    SpriteConfig::Instance().ReadSpriteAnimation(GamePath::writablePath, SpriteConfig::spriteAnimationPath);
    DataLoader::loadFromBundle = true;
    Language::langData()["chat_recvTime_new"] = "{0} <color=#8a7d5c>{1}</color>";
    client.Private(8, "late #8", 1, "Bob");
    EXPECT_EQ(client.Talk(8), "late <quad ani=8 /> <color=#8a7d5c>01-01 00:00:01</color>|");
    SpriteConfig::Release();
}

TEST_F(ChatServiceTest, PrivateMessageWithoutAnOpenWindowLeavesANotice) {
    client.Private(7, "hello");
    client.Private(8, "late", 1, "Bob");
    EXPECT_EQ(client.Talk(8), "late [01-01 00:00:01]|");
    EXPECT_EQ(Heard(),
              "ShowXiaoXiTongZhi2 7 Anna 301 1 12 |OnPirvateReceive true 7 Anna hello 301 1 12 2|"
              "ShowXiaoXiTongZhi2 8 Bob 301 1 12 |OnPirvateReceive true 8 Bob late [01-01 00:00:01] 301 1 12 2|");
    client.Run(
        "chat = ChatInterface.Instance chat.mLianXiRenList[Int64(7)].HasUnReadMsg = false chat:RefreshTongZhi()");
    EXPECT_EQ(Heard(), "ShowXiaoXiTongZhi2 8 Bob 301 1 12 |");
    EXPECT_TRUE(
        client.Eval<bool>("ChatInterface.CheckHasUnRead(Int64(8)) and not ChatInterface.CheckHasUnRead(Int64(7))"));
    client.Run("chat:SetShieldPrivateChat(true)");
    client.Private(7, "hello?");
    EXPECT_EQ(client.Talk(7), "hello|");
    EXPECT_EQ(UserLocalSetting("1").Get("ShieldPrivateChat"), "True");
}

TEST_F(ChatServiceTest, OldestTalksAndContactsAreDropped) {
    for (int i = 0; i < 51; ++i) client.Private(100 + i, "hi", 0, fmt::format("friend {}", i));
    EXPECT_EQ(chat.RecentChatActorInfoList().Count(), 13);
    EXPECT_EQ(chat.mLianXiRenList.size(), 50u);
    EXPECT_FALSE(chat.FindContact(100));
    EXPECT_EQ(client.Talk(100), "none");
    EXPECT_EQ(chat.GetPriveateChatMessageList(100, 9)->size(), 1u) << "opening the talk must load it again";
    client.Private(100, "me again");
    EXPECT_EQ(client.Talk(100), "hi|me again|");  // The older message comes from the talk's file.
    client.Run("list = ChatInterface.Instance:GetPriveateChatMessageList(Int64(100))");
    EXPECT_EQ(client.Eval("#list .. list[1].msg .. list[2].msg .. list[1].actorInfo.actorName"), "2me againhiAnna");
    client.Begin().WriteByte(1);
    client.packet.WriteInt64(101);
    client.packet.BeginRead_Test(9, 14);
    chat.actorId = 9;
    ChatInterface::Recv_9_14Msg(client.packet);
    EXPECT_EQ(chat.actorId, 0);
}

TEST_F(ChatServiceTest, ChatsContactsAndReadTimesAreRestoredOnEnteringTheGame) {
    for (int i = 0; i < 35; ++i) client.Private(7, std::to_string(i));
    client.Private(8, "hi", 0, "Bob");
    WriteUserDataHelper contacts("1", "", "LianXiRen");
    contacts.WriteAllBytes("LianXiRen", AsBytes("1-7-An-na-12-2024/05/01 10:00:00-True-301-{\"a\":-1}-True;broken;"
                                                "1-8-Bob-13-what?-False-4-;"));
    chat.UpdateChannelReadTime(1, 500);
    chat.UpdateChannelReadTime(1, 400);
    chat.ScriptLeaveGameState("");
    EXPECT_EQ(client.Talk(7), "none");
    WriteAtomically(client.folder / "userData/1/PrivateChat/8/8", std::string_view("\x01\x00\x00\x00 damaged"));
    client.Enter(1);
    EXPECT_EQ(client.world.TakeComplaints().size(), 2u);
    EXPECT_TRUE(client.Talk(7).starts_with("15|16|") && client.Talk(7).ends_with("|34|"));
    EXPECT_TRUE(fs::exists(client.folder / "userData/1/PrivateChat/8/8.damaged"));
    ASSERT_EQ(chat.RecentChatActorInfoList().Count(), 1);
    const LianXiRenItem& anna = *chat.FindContact(7);
    EXPECT_EQ(fmt::format("{} {} {} {} {} {}", anna.Name, anna.Level, anna.LastChatTime.Text(), anna.HasUnReadMsg,
                          anna.ExtendJson, anna.InForseShow),
              "An-na 12 2024/05/01 10:00:00 true {\"a\":-1} true");
    EXPECT_EQ(chat.FindContact(8)->Icon, 4);
    chat.UpdateChannelMessageSendTime(1, 450);
    EXPECT_FALSE(chat.IsNewMessageOnChannel(1));
    client.Enter(2);  // The player enters the game with another character.
    EXPECT_EQ(client.Talk(7), "none");
    EXPECT_EQ(chat.mLianXiRenList.size(), 0u);
}

TEST_F(ChatServiceTest, LatestTalksAreReadOnEnteringTheGameAndOthersWhenNeeded) {
    using std::chrono::hours;
    std::string contacts;
    for (int id = 20; id > 7; --id) {  // The talk with 8 is the latest.
        client.Private(id, "hi");
        const ChatPartners::Messages talk = *chat.GetPriveateChatMessageList(id, 1);
        static_cast<ChatStruct&>(*talk[0]).receiveTime = DateTime::Now() - hours(id);
        // The contacts only know when the partner last wrote.
        contacts += fmt::format("1-{}-Anna-12-2024/05/{:02} 10:00:00-False-301-;", id, id);
    }
    for (const bool isRestored : {false, true}) {
        chat.ScriptLeaveGameState("");
        WriteUserDataHelper("1", "", "LianXiRen").WriteAllBytes("LianXiRen", AsBytes(contacts));
        // The files of a restored folder can be in any order, and newer than their talks.
        for (int id = 8; id < 21; ++id)
            fs::last_write_time(client.folder / fmt::format("userData/1/PrivateChat/{0}/{0}", id),
                                fs::file_time_type::clock::now() - hours(isRestored ? 0 : id));
        if (isRestored) setenv("TZ", "WEST24", 1);  // The device may have been taken to another time zone, too.
        tzset();
        client.Enter(1);
        unsetenv("TZ");
        ASSERT_EQ(chat.RecentChatActorInfoList().Count(), 12);
        EXPECT_EQ(chat.RecentChatActorInfoList()[0]->actorID, 19);
        EXPECT_EQ(client.Talk(8) + client.Talk(20), "hi|none") << isRestored;
    }
    EXPECT_GT(ChatInterface::GetLastChatTime(20, 2), 0);
    SceneObject& window = SceneObject::Create("window");
    window.AddComponent<ChatWindow>().OpenPrivateChannelWidthActorId("20", "Anna");
    EXPECT_EQ(chat.CurrentPrivateChatTarget()->actorlevel, 12) << "the list of recent partners shows the level";
    Destroy(window, true);
    client.Enter(2);
    client.Enter(1);
    client.Begin().WriteInt64(20);
    client.packet.BeginRead_Test(9, 13);
    ChatInterface::Recv_9_13Msg(client.packet);  // The server has banned this partner.
    EXPECT_TRUE(chat.GetPriveateChatMessageList(20, 9)->empty());
}

TEST_F(ChatServiceTest, ChangesAreSavedWhenTheAppIsPaused) {
    client.Private(7, "hello");
    const fs::path file = client.folder / "userData/1/PrivateChat/7/7";
    EXPECT_FALSE(fs::exists(file));
    chat.OnApplicationPause(true);
    EXPECT_EQ(fs::file_size(file), 2048u);
    fs::remove(file);
    chat.OnApplicationPause(true);
    EXPECT_FALSE(fs::exists(file));  // Nothing has changed since, so nothing is written.
    chat.UpdateChannelReadTime(1, 5);
    client.world.Frames(2, 1);
    EXPECT_FALSE(fs::exists(client.folder / "userData/1/default/ChannelReadTime.bytes"));
    client.world.Frame(1.1f);
    EXPECT_TRUE(fs::exists(client.folder / "userData/1/default/ChannelReadTime.bytes"));
}

TEST_F(ChatServiceTest, ScriptsCanChangeAllChatSettings) {
    client.Public(1, 7, "hello");
    client.Run(R"(
        local C = ChatInterface
        C.NoticeTypeDic[3].simpleChatCD = 9
        C.mChatMessageBuffer[1].IsShow = true
        C.ButtomChanelSetDic, C.LastChannel, C.EMOTSIZE = {}, 6, 30
        C.VoiceAutoPlayPool = {[1] = {"a"}}
        C.Instance.actorName = "Anna"
        C.Instance.PrivateChatList[5] = "mine"
        C.CurrentPonticello.Pitch = 3
        first = C.mChatMessageBuffer[1].jsonList[1]
        first.actorInfo.vipinfo = {1, 9}
        first.actorInfo.json = '{"srvIndex": 4}')");
    EXPECT_EQ(client.Eval("first.msg .. first.actorInfo.jsonData.srvIndex .. first.actorInfo.vipinfo[2]"), "hello49");
    EXPECT_EQ(ChatInterface::NoticeTypeDic.At(3)->simpleChatCD, 9);
    EXPECT_TRUE(ChatInterface::FindChannel(1)->IsShow);
    EXPECT_EQ(ChatInterface::VoiceAutoPlayPool.At(1)[0], "a");
    // Otherwise the client would keep trying to play this voice message, which doesn't exist.
    ChatInterface::VoiceAutoPlayPool.Clear();
    EXPECT_EQ(ChatInterface::CurrentPonticello->Pitch, 3);
    EXPECT_EQ(std::exchange(ChatInterface::EMOTSIZE, 25), 30);
    EXPECT_EQ(client.Eval<int>("ChatInterface.GetLastChatTime(Int64(5), 2)"), -1);
    EXPECT_EQ(client.Eval<int>("#ChatInterface.BottomTmpMessageList"), 1);
    client.Run(
        "chat = ChatInterface.Instance chat:SetRedDotChannelDirty(6) due, channels = chat:IsRedDotChannelDirty()");
    EXPECT_TRUE(client.Eval<bool>("not due and channels == nil"));
    client.world.Frame(0.3f);
    client.Run("due, channels = chat:IsRedDotChannelDirty()");
    EXPECT_TRUE(client.Eval<bool>("due and channels[1] == 6"));
}

}  // namespace
}  // namespace client
