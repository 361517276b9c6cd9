// The chat compared with plain code that reads the same bytes: a busy channel, and loading the player's private
// conversations when the game starts.
#include <benchmark/benchmark.h>

#include "client/chat/service/ChatInterface.h"
#include "client/chat/service/ChatPlayer.h"
#include "client/files/DataLoader.h"
#include "client/files/RawFile.h"
#include "client/frame/config/GamePath.h"
#include "client/ui/sprites/SpriteConfig.h"
#include "engine/core/World.h"
#include "engine/files/Files.h"
#include "engine/json/Json.h"
#include "engine/text/Format.h"

namespace client {
namespace {

// Feeds one prepared chat packet through the chat 10,000 times, and loads 200 stored private
// conversations, each time beside plain code that reads the same bytes. Fixture provides what both
// sides need: a local player, a channel with a buffer of 40 messages, two known emote codes and
// the packet. WriteTalks stores the conversations with the client's own serializer, and
// ReadPlainly has to follow that format field by field. At the end each benchmark checks that the
// expected number of messages or conversations is there.
constexpr int messages = 10'000, talks = 200, lines = 20, ring = 40;

// Stands in for the player's character; its only task is to supply an attribute record.
struct Hero : Component, ICreature {
    CountedPtr<actor_attr> record = EntityAttribute::Get<actor_attr>();
    const EntityAttribute* EntityAttr() const override { return &*record; }
    BOOST_DESCRIBE_CLASS(Hero, (Component), (), (), ())
};

struct Fixture {
    World world;
    ScratchFolder folder;
    ChatInterface* chat = nullptr;
    NetPacket packet;

    Fixture() {
        Register<Hero>("bench.Hero");
        Register<ChatInterface>("ChatInterface");
        GamePath::writablePath = folder.path().string();
        chat = &SceneObject::Create("chat").AddComponent<ChatInterface>();
        auto& hero = SceneObject::Create("hero").AddComponent<Hero>();
        // The same id is passed to OnPlayerCreated and appears in the folder userData/1 below.
        hero.record->set_id(1);
        LocalPlayer::SetCreature(&hero);
        ChatInterface::InitChannelFromLua(fmt::format(
            R"({{"config": [{{"channel": 1, "MaxBuf": {}, "receiveChannelId": [1], "CanSpeakLength": [9, ""], "RealSendLength": [9, ""]}}]}})",
            ring));
        SpriteAnimationLookup known;
        // Defines the two codes that the packet's text contains, #12 and #7, so that both get
        // replaced.
        known.mSpriteAnimationLookupData["12"].richtext_fmt = known.mSpriteAnimationLookupData["7"].richtext_fmt =
            "<quad size=26 ani={0} />";
        RawFile file;
        file.StartWrite(64);
        known.Write(file);
        WriteAtomically(folder / "emotes.bytes", file.written());
        // Makes the loader take the emotes from the file just written rather than from a bundle,
        // so it must be set before the next line.
        DataLoader::loadFromBundle = false;
        SpriteConfig::Instance().ReadSpriteAnimation(folder.path().string(), "emotes.bytes");
        Write();
    }
    ~Fixture() {
        // The character belongs to the world, so the player must let go of it before the world
        // ends.
        LocalPlayer::SetCreature(nullptr);
        world.Quit();
    }

    // Writes the fields in the order in which ChatMessages_Plain reads them; a change here must be
    // made there too.
    void Write() {
        packet.BeginWrite_Test();
        packet.WriteUShort(0);
        packet.WriteByte(1);
        packet.WriteByte(0);
        packet.WriteInt64(10044);
        packet.WriteInt(3);
        packet.WriteString("云游者 Anna");
        packet.WriteUShort(60);
        packet.WriteByte(2);
        packet.WriteInt(301);
        packet.WriteInt64(5);
        packet.WriteByte(1);
        packet.WriteByte(4);
        packet.WriteString(R"({"srvIndex": 3, "srvShow": 1, "sendTime": 512345678, "isDecodeEmot": 1})");
        packet.WriteString("Has anybody seen the Moon Blade? #12 I give 40 coins for it #7");
        packet.BeginRead_Test(9, 1);
    }
};

void ChatMessages(benchmark::State& state) {
    Fixture fixture;
    for (auto _ : state)
        for (int i = 0; i < messages; ++i) {
            // The packet was read to its end by the round before, so it has to be rewound.
            fixture.packet.Seek(SEEK_SET, 0);
            ChatInterface::Recv_PublicChatMsg(fixture.packet);
        }
    // Far more messages arrive than the buffer holds, so exactly 40 must remain.
    if (ChatInterface::FindChannel(1)->GetMessageList().Count() != ring) state.SkipWithError("the buffer isn't full");
}
BENCHMARK(ChatMessages)->Unit(benchmark::kMillisecond);

// The initial values stand for members that the JSON leaves out: for the packet above,
// appendPrefabIndex stays at -1.
struct PlainJson {
    int srvIndex = 0, srvShow = 0, appendPrefabIndex = -1, isDecodeEmot = 1, resetPrefabIndex = -1, msgVaild = -1;
    uint32_t sendTime = 0;
    std::string msg;
};

PlainJson ReadPlainJson(std::string_view text) {
    PlainJson read;
    JsonReader in(text);
    in.BeginObject();
    while (in.NextMember()) {
        const std::string_view key = in.key();
        if (key == "srvIndex")
            read.srvIndex = int(in.ReadInteger());
        else if (key == "srvShow")
            read.srvShow = int(in.ReadInteger());
        else if (key == "appendPrefabIndex")
            read.appendPrefabIndex = int(in.ReadInteger());
        else if (key == "isDecodeEmot")
            read.isDecodeEmot = int(in.ReadInteger());
        else if (key == "resetPrefabIndex")
            read.resetPrefabIndex = int(in.ReadInteger());
        else if (key == "msgVaild")
            read.msgVaild = int(in.ReadInteger());
        else if (key == "sendTime")
            read.sendTime = uint32_t(in.ReadInteger());
        else if (key == "msg")
            read.msg = in.ReadText();
        else
            in.Skip();
    }
    return read;
}

struct PlainMessage {
    int level, channel, flag, server, senderLevel, job, icon, vipAct, vipLevel;
    int64_t sender;
    std::string name, json, text;
    PlainJson extension;
    DateTime time;
};

// Replaces each # with up to three digits by the format text of its emote. "#12 I" has the code 12
// and becomes "<quad size=26 ani=12 /> I", while "#1234" is looked up as 123 and the 4 remains as
// text. An unknown code is copied unchanged, including its #.
std::string ReplacePlainly(std::string_view text) {
    std::string out;
    size_t done = 0;
    for (size_t at = text.find('#'); at != text.npos; at = text.find('#', done)) {
        size_t end = at + 1;
        while (end < text.size() && end < at + 4 && text[end] >= '0' && text[end] <= '9') ++end;
        const std::string code(text.substr(at + 1, end - at - 1));
        out += text.substr(done, at - done);
        const auto* known = SpriteConfig::Instance().LookupSpriteAnimation(code);
        out += known ? FormatText(known->richtext_fmt, code) : std::string(text.substr(at, end - at));
        // The search goes on behind the code, so inserted text is never searched again.
        done = end;
    }
    return out += text.substr(done);
}

void ChatMessages_Plain(benchmark::State& state) {
    Fixture fixture;
    NetPacket& packet = fixture.packet;
    std::deque<PlainMessage> kept;
    for (auto _ : state)
        for (int i = 0; i < messages; ++i) {
            packet.Seek(SEEK_SET, 0);
            PlainMessage message;
            message.level = packet.ReadUShort();
            message.channel = packet.ReadByte();
            message.flag = packet.ReadByte();
            message.sender = packet.ReadInt64();
            message.server = packet.ReadInt();
            message.name = packet.ReadString();
            message.senderLevel = packet.ReadUShort();
            message.job = packet.ReadByte();
            message.icon = packet.ReadInt();
            // The value isn't used, but it must be read to reach the fields behind it.
            packet.ReadInt64();
            message.vipAct = packet.ReadByte();
            message.vipLevel = packet.ReadByte();
            message.json = packet.ReadString();
            message.text = packet.ReadString();
            message.time = DateTime::Now();
            message.extension = ReadPlainJson(message.json);
            if (message.extension.isDecodeEmot == 1) message.text = ReplacePlainly(message.text);
            // Removes the oldest message before adding one, so there are never more than 40.
            if (kept.size() == ring) kept.pop_front();
            kept.push_back(std::move(message));
        }
    if (kept.size() != ring) state.SkipWithError("the ring isn't full");
}
BENCHMARK(ChatMessages_Plain)->Unit(benchmark::kMillisecond);

// ---- loading at the start of the game

void WriteTalks(Fixture& fixture) {
    fixture.chat->OnPlayerCreated(1);
    for (int partner = 0; partner < talks; ++partner) {
        RefList<ChatMessageBase> talk;
        for (int i = 0; i < lines; ++i) {
            CountedPtr<ChatStruct> message = ChatStruct::Create(eChatMessageType::ePrivate);
            message->msg = fmt::format("line {} of what was said to {}", i, partner);
            // Each line is a second later than the one before, which gives the lines of a talk
            // distinct, rising times.
            message->receiveTime = DateTime::Now() + std::chrono::seconds(i);
            message->SetActorInfo(ChatActorInfo::Create());
            message->actorInfo()->actorID = 100 + partner;
            message->actorInfo()->actorName = "Anna";
            talk.Add(*message);
        }
        const std::string name = std::to_string(100 + partner);
        // The partner's id names both the folder and the file in it, for example
        // PrivateChat/100/100.
        WriteAtomically(fixture.folder / "userData/1/PrivateChat" / name / name, PrivateChatSerializer::GetBytes(talk));
    }
}

void LoadTalks(benchmark::State& state) {
    Fixture fixture;
    WriteTalks(fixture);
    for (auto _ : state) {
        state.PauseTiming();
        // changes the player, because the chat loads the conversations only for another player than before
        fixture.chat->OnPlayerCreated(2);
        state.ResumeTiming();
        fixture.chat->OnPlayerCreated(1);
    }
    // Partner 299 was written last, so this talk is among the most recent ones even if only some
    // are loaded.
    const auto* latest = fixture.chat->FindTalk(100 + talks - 1);
    if (!latest || latest->Count() != lines) state.SkipWithError("the talks aren't there");
}
BENCHMARK(LoadTalks)->Unit(benchmark::kMillisecond);

struct PlainLine {
    uint32_t id;
    std::string text, name, json;
    bool read, away, online;
    int channel, level, icon, job, server;
    std::optional<DateTime> time;
    int64_t sender;
    std::vector<uint8_t> vip;
};

// The format has no field names, so the reads must stay in exactly this order, which differs from
// the order of the members in PlainLine.
std::vector<PlainLine> ReadPlainly(const fs::path& file) {
    const Bytes bytes = ReadFile(file);
    BinaryReader in(bytes);
    std::vector<PlainLine> read(in.ReadCount(38));
    for (PlainLine& line : read) {
        line.id = in.Read<uint32_t>();
        line.text = in.ReadText();
        line.read = in.Read<bool>();
        line.channel = in.Read<uint8_t>();
        line.time = DateTime::Parse(in.ReadText());
        line.away = in.Read<bool>();
        line.sender = in.Read<int64_t>();
        line.level = in.Read<uint16_t>();
        line.name = in.ReadText();
        line.icon = in.Read<int>();
        line.job = in.Read<int>();
        line.online = in.Read<bool>();
        line.server = in.Read<int>();
        // The array's length comes before its bytes, so the vector gets its size first.
        line.vip.resize(in.ReadCount(1));
        in.ReadArray<uint8_t>(line.vip);
        line.json = in.ReadText();
    }
    return read;
}

void LoadTalks_Plain(benchmark::State& state) {
    Fixture fixture;
    WriteTalks(fixture);
    const size_t recent = size_t(ChatPartners::MaxRecentPrivateChatActor);
    std::map<fs::path, std::vector<PlainLine>> latest;
    for (auto _ : state) {
        // Discards the previous result, so that each iteration builds all conversations anew.
        latest.clear();
        std::vector<std::pair<fs::file_time_type, fs::path>> files;
        for (const auto& entry : fs::directory_iterator(fixture.folder / "userData/1/PrivateChat")) {
            const fs::path file = entry.path() / entry.path().filename();
            files.emplace_back(fs::last_write_time(file), file);
        }
        // Puts the newest files first; files with the same time are ordered by path.
        std::ranges::sort(files, std::greater());
        // Keeps only the newest conversations. This relies on at least that many files, as resize
        // would otherwise add empty paths.
        files.resize(recent);
        for (const auto& [time, file] : files) latest[file] = ReadPlainly(file);
    }
    if (latest.size() != recent) state.SkipWithError("the talks aren't there");
}
BENCHMARK(LoadTalks_Plain)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace client
