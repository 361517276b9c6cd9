#include "ChatWorld.h"

#include "client/chat/ui/CSGUIChatBoxTMP.h"
#include "client/chat/ui/ChatWindow.h"
#include "client/chat/ui/FriendChatWindow.h"
#include "client/chat/voice/GVoiceCompoment.h"
#include "client/chat/voice/XunFeiCompoment.h"
#include "client/frame/contracts/VoiceService.h"
#include "client/frame/log/GameLogger.h"
#include "engine/files/Checksum.h"
#include "engine/platform/Platform.h"
#include "sample/server/ContentServer.h"
#include "tests/WaitUntil.h"

namespace client {
namespace {

using Finished = engine::VoiceService::Finished;

// A voice service that records its calls. The test decides when it answers.
struct StandInService : engine::VoiceService {
    std::string log;
    int refuse = 0;
    int Note(const std::string& what) {
        log += what + " ";
        return refuse;
    }
    std::string TakeLog() { return std::exchange(log, {}); }
    void Answer(Finished what, int code = 0, const std::string& id = "", const std::string& text = "") {
        finished.Fire(what, code, id, text);
    }

    StandInService() { Provide(this); }
    ~StandInService() override { Provide(nullptr); }
    int SetAppInfo(const std::string&, const std::string&, const std::string&) override { return 0; }
    int Init() override { return Note("init"); }
    int ApplyMessageKey(int) override { return Note("key"); }
    int StartRecording(const std::string&) override { return Note("record"); }
    int StopRecording() override { return Note("stop"); }
    int Upload(const std::string&, int) override { return Note("upload"); }
    int Download(const std::string& id, const std::string& path, int) override {
        WriteAtomically(path, std::string_view("half"));
        return Note("fetch:" + id);
    }
    int Play(const std::string& path) override { return Note("play:" + fs::path(path).filename().string()); }
    int StopPlaying() override { return Note("hush"); }
    int ToText(const std::string& id, int, int) override { return Note("text:" + id); }
};

struct ChatVoiceTest : testing::Test {
    StandInService service;
    ChatWorld client;
    ChatInterface& chat = client.chat;
    std::string toast;

    ChatVoiceTest() {
        client.managers->AddComponent<GVoiceCompoment>();
        GameLogger::showToastAction = [this](const std::string& text, float) { toast = text; };
        chat.ScriptEnterGameState("");
        client.world.Frame(10);  // longer than the minimum interval between messages
    }
    ~ChatVoiceTest() override { GameLogger::showToastAction = nullptr; }
    void Ready() {
        client::VoiceService::Init();
        service.Answer(Finished::KeyApplied);
        service.TakeLog();
        client.world.TakeComplaints();  // Discards the warnings about the device identifier.
    }
    std::string Toast() { return std::exchange(toast, {}); }
};

TEST_F(ChatVoiceTest, TalkButtonShowsWhyItCannotRecord) {
    EXPECT_FALSE(chat.StartRecord());
    EXPECT_EQ(Toast(), "语音功能初始化失败");
    client::VoiceService::Init();
    client::VoiceService::Init();  // The second call must not subscribe again.
    EXPECT_FALSE(chat.StartRecord());
    EXPECT_EQ(Toast(), "语音功能Apply Key申请失败");
    service.Answer(Finished::KeyApplied);
    EXPECT_TRUE(client::VoiceService::IsReady());
    service.refuse = 12;
    EXPECT_FALSE(chat.StartRecord());
    EXPECT_EQ(Toast(), "12");
    EXPECT_EQ(chat.EndRecord(), -1);
    client.world.TakeComplaints();
}

TEST_F(ChatVoiceTest, RefusedVoiceKeyIsRequestedAgainOnTheNextPress) {
    client::VoiceService::Init();
    EXPECT_FALSE(chat.StartRecord());
    EXPECT_EQ(service.TakeLog(), "init key ") << "the key has been requested already";
    // The request for the key has failed, for example because the phone was offline.
    service.Answer(Finished::KeyApplied, 7);
    service.refuse = 7;
    for (int i = 0; i < 2; ++i) {
        EXPECT_FALSE(chat.StartRecord());
        EXPECT_EQ(service.TakeLog(), "key ");
    }
    service.refuse = 0;
    EXPECT_FALSE(chat.StartRecord());
    service.Answer(Finished::KeyApplied);
    EXPECT_TRUE(chat.StartRecord());
    EXPECT_EQ(service.TakeLog(), "key record ");
    chat.EndRecord();
    client.world.TakeComplaints();
}

TEST_F(ChatVoiceTest, PausingTheAppDiscardsTheRecording) {
    Ready();
    ASSERT_TRUE(chat.StartRecord());
    client.world.Frame(3);
    client.world.Pause(true);
    EXPECT_EQ(service.TakeLog(), "record stop ");
    client.world.Pause(false);
    client.world.Frame(1);
    EXPECT_EQ(chat.EndRecord(), -1) << "nothing must be left to send";
    EXPECT_TRUE(chat.StartRecord());
    EXPECT_EQ(service.TakeLog(), "record ");
    chat.EndRecord();
}

TEST_F(ChatVoiceTest, VoiceMessageGoesToTheReceiverChosenWhenItWasRecorded) {
    Ready();
    ASSERT_TRUE(chat.StartRecord());
    client.world.Frame(3.2f);
    const int seconds = chat.EndRecord();
    EXPECT_EQ(seconds, 4);
    chat.StartVoiceHand(seconds, false, ePrivate, nullptr);
    EXPECT_EQ(Toast(), "请先选择您要发送私聊的好友哦~");
    CountedPtr<ChatActorInfo> anna = ChatActorInfo::Create();
    anna->actorID = 7;
    anna->actorName = "Anna";
    ChatInterface::SetPrivateChatActorIdAndName(7, "Anna");
    chat.StartVoiceHand(seconds, false, ePrivate, anna.get());
    EXPECT_FALSE(chat.StartRecord());
    EXPECT_EQ(Toast(), "上一个语音还在处理中，请稍后再试");
    service.Answer(Finished::Uploaded, 0, "id#1");
    chat.PlayVoice("other", 0);
    service.Answer(Finished::Downloaded, 5, "other");  // A failed download must not affect the recording.
    ChatInterface::SetPrivateChatActorIdAndName(8, "Bob");
    service.Answer(Finished::Recognised, 0, "id#1", std::string("hel\0lo", 6));
    client.Confirm(7);
    EXPECT_EQ(client.Talk(7), "<v_o_i_c_e len=4 id=id#1 />hello|");
    EXPECT_TRUE(chat.StartRecord());
    chat.ScriptLeaveGameState("");
    EXPECT_EQ(service.TakeLog(), "record stop upload text:id#1 fetch:other record stop ");
}

TEST_F(ChatVoiceTest, PrivateVoiceMessageStaysPrivateWhenTheChannelChanges) {
    Ready();
    client.Private(7, "hello");
    SceneObject& object = SceneObject::Create("window");
    auto& handler = object.AddComponent<ChatMessageHandler>();
    auto& window = object.AddComponent<ChatWindow>([&](ChatWindow& made) { made.ChatHandler = &handler; });
    window.SetCurrentChannel(ePrivate);
    window.OnSpeakerPressDown();
    client.world.Frame(3);
    window.SetCurrentChannel(1);  // The player changes the channel with another finger.
    window.OnSpeakerPressUp();
    service.Answer(Finished::Uploaded, 0, "a");
    service.Answer(Finished::Recognised, 0, "a", "a secret");
    client.Confirm(7);
    EXPECT_EQ(client.Talk(7), "hello|<v_o_i_c_e len=3 id=a />a secret|");

    window.SetCurrentChannel(ePrivate);
    chat.StartVoiceHand(2, false, ePrivate, nullptr);  // Scripts may leave out the partner.
    service.Answer(Finished::Uploaded, 0, "b");
    service.Answer(Finished::Recognised, 0, "b", "more");
    client.Confirm(7);
    EXPECT_EQ(client.Talk(7), "hello|<v_o_i_c_e len=3 id=a />a secret|<v_o_i_c_e len=2 id=b />more|");

    ChatInterface::ClearCurrentPrivate();
    window.OnSpeakerPressDown();
    client.world.Frame(3);
    ChatInterface::SetCurrentChatByActorID(7);
    window.OnSpeakerPressUp();
    EXPECT_EQ(Toast(), "请先选择您要发送私聊的好友哦~") << "nobody was chosen when the player spoke";

    auto& friends = SceneObject::Create("friends").AddComponent<FriendChatWindow>();
    friends.SetCurrActor("7");
    friends.OnSpeakerPressDown();
    client.world.Frame(3);
    friends.SetCurrActor("8");  // The player opens another friend's talk with a second finger.
    friends.OnSpeakerPressUp();
    service.Answer(Finished::Uploaded, 0, "c");
    service.Answer(Finished::Recognised, 0, "c", "for Anna");
    client.Confirm(7);
    EXPECT_THAT(client.Talk(7), testing::EndsWith("for Anna|"));
}

TEST_F(ChatVoiceTest, VoicePlaybackStopsOnASecondPressAndAfterErrors) {
    Ready();
    const std::string file = Md5("../../evil");
    chat.PlayVoice("../../evil", 0);
    EXPECT_TRUE(GVoiceCompoment::IsPlaying());
    service.Answer(Finished::Downloaded, 3, "../../evil");
    EXPECT_FALSE(GVoiceCompoment::IsPlaying());
    EXPECT_EQ(Toast(), "音频文件下载失败");
    EXPECT_FALSE(fs::exists(client.folder / "userData/1/Voice" / file));
    chat.PlayVoice("../../evil", 0);
    service.Answer(Finished::Downloaded, 0, "../../evil");
    chat.PlayVoice("../../evil", 0);
    chat.PlayVoice("../../evil", 0);
    service.Answer(Finished::Played);
    EXPECT_FALSE(GVoiceCompoment::IsPlaying());
    EXPECT_EQ(service.TakeLog(), "fetch:../../evil fetch:../../evil play:" + file + " hush play:" + file + " ");
    chat.ScriptLeaveGameState("");
    EXPECT_FALSE(fs::exists(client.folder / "userData/1/Voice"));
}

TEST_F(ChatVoiceTest, ErrorsWithoutAFileIdEndTheirOperation) {
    Ready();
    chat.StartVoiceHand(5, true, 1, nullptr);
    service.Answer(Finished::Uploaded, 0, "a");
    service.Answer(Finished::Recognised, 7);
    EXPECT_EQ(Toast(), "语音文件翻译失败");
    EXPECT_TRUE(chat.StartRecord());
    chat.EndRecord();
    chat.PlayVoice("b", 0);
    service.Answer(Finished::Downloaded, 7);
    EXPECT_FALSE(GVoiceCompoment::IsPlaying());
}

TEST_F(ChatVoiceTest, VoiceStoppedDuringItsDownloadIsDownloadedAgain) {
    Ready();
    chat.PlayVoice("a", 0);
    chat.PlayVoice("a", 0);  // The second press stops the voice message.
    chat.PlayVoice("a", 0);
    EXPECT_EQ(service.TakeLog(), "fetch:a fetch:a ");
}

TEST_F(ChatVoiceTest, QueuedVoicesPlayPrivateOnesFirst) {
    Ready();
    ChatInterface::InitAutoPlaySetting({1, 4}, {1, 1}, 0);
    ChatInterface::VoiceAutoPlayPool[1] = {"a", "b"};
    ChatInterface::VoiceAutoPlayPool[4] = {"c"};
    client.world.Frames(3, 1.1f);
    EXPECT_EQ(service.TakeLog(), "fetch:c ");
    service.Answer(Finished::Downloaded, 1, "c");
    EXPECT_EQ(Toast(), "") << "errors of automatic playback must not be shown";
    client.world.Frames(2, 1.1f);
    EXPECT_EQ(service.TakeLog(), "fetch:a ");
    ChatInterface::ChangeAutoPlaySetting(1, 0);
    service.Answer(Finished::Downloaded, 1, "a");
    client.world.Frames(2, 1.1f);
    EXPECT_EQ(service.TakeLog(), "");
}

// Stands in for a phone with speech recognition that answers when the test says so.
struct StandInPhone : engine::SpeechBridge {
    int number = 0;

    StandInPhone() {
        Provide(this);
        Platform::kind = PlatformKind::Android;
    }
    ~StandInPhone() override {
        Provide(nullptr);
        Platform::kind = PlatformKind::WindowsPlayer;
    }
    bool Recognise(std::span<const uint8_t>, int given) override { return (number = given) != 0; }
};

// Otherwise they would be heard in the recording.
TEST_F(ChatVoiceTest, QueuedVoicesWaitForTheEndOfARecording) {
    Ready();
    ChatInterface::InitAutoPlaySetting({1}, {1}, 0);
    chat.PlayVoice("b", 0);
    ASSERT_TRUE(chat.StartRecord());
    ChatInterface::VoiceAutoPlayPool[1] = {"a"};
    service.TakeLog();
    service.Answer(Finished::Downloaded, 0, "b");
    client.world.Frames(3, 1.1f);
    EXPECT_EQ(service.TakeLog(), "");
    chat.EndRecord();
    service.TakeLog();
    client.world.Frames(2, 1.1f);
    EXPECT_EQ(service.TakeLog(), "fetch:a ");
}

TEST_F(ChatVoiceTest, CancelledRecognitionDoesNotAffectTheNextOne) {
    StandInPhone phone;
    auto& speech = client.managers->AddComponent<XunFeiCompoment>();
    client.world.Frame(0.02f);
    for (int i = 0; i < 3; ++i) speech.UnderStand(Bytes(9), 1, true, nullptr, 5);
    client.world.Frame(1.1f);
    const int first = phone.number;
    phone.speechEnded.Fire(first);
    client.world.Frames(4, 1);  // The phone sends nothing more.
    EXPECT_EQ(speech.waitingCount(), 1u);
    EXPECT_NE(phone.number, first);
    phone.heard.Fire(first, "too late", true);
    client.world.Frame(0.02f);
    phone.failed.Fire(phone.number, "no network");
    EXPECT_FALSE(speech.isBusy());
    client.world.Frame(1.1f);
    EXPECT_EQ(speech.waitingCount(), 0u);
    EXPECT_EQ(client.world.TakeComplaints().size(), 2u);  // Two warnings that nothing was recognised.
}

// Uses the implementation of the voice service that sends recordings to a server, with a real server.
TEST_F(ChatVoiceTest, RecordingsAreSentToTheVoiceServerOneByOne) {
    sample::ContentServer server;
    server.Offer({.path = "voice", .bytes = "abc"});
    PropertiesReader config;
    config.SetString("voice.uploadUrl", server.address() + "/files/1/voice");
    AppDataModel::SetAppConfig(config);
    auto& speech = client.managers->AddComponent<XunFeiCompoment>();
    ChatInterface::SetPrivateChatActorIdAndName(7, "Anna");
    CountedPtr<ChatActorInfo> anna = ChatActorInfo::Create();
    anna->actorID = 7;
    client.world.Frame(0.02f);
    auto send = [&](const std::string& sound) { speech.UnderStand(ToBytes(sound), 4, false, anna.get(), 5); };
    auto finish = [&] {
        client.world.Frame(1.1f);
        EXPECT_TRUE(WaitUntil([&] { return !speech.isBusy(); }, [&] { client.world.Frame(0.02f); }));
    };
    ChatInterface::CurrentPonticello = nullptr;  // A script turns the voice changer off.
    send("first");
    send("second");
    finish();
    ChatInterface::SetPonticello(0, 0, 0);
    EXPECT_EQ(speech.waitingCount(), 1u);
    client.Confirm(7);
    EXPECT_TRUE(client.Talk(7).starts_with("<v_o_i_c_e len=5 id=abc />")) << client.Talk(7);
    server.SetFaults({.status = 500});  // The server's error page must not be taken for a voice.
    finish();
    client.Confirm(7);
    EXPECT_EQ(client.Talk(7).find("told"), std::string::npos);
    EXPECT_EQ(client.world.TakeComplaints().size(), 1u);
    const auto requests = server.requests();
    ASSERT_EQ(requests.size(), 2u);
    EXPECT_NE(requests[0].body.find("filename=\"voice.dat\""), std::string::npos);
    EXPECT_NE(requests[1].body.find("second"), std::string::npos);
    AppDataModel::SetAppConfig(std::nullopt);
}

}  // namespace
}  // namespace client
