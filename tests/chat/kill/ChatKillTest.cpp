#include <gmock/gmock.h>

#include "tests/assets/kill/KillAtChange.h"
#include "tests/chat/ChatWorld.h"

namespace client {
namespace {

struct ChatKillTest : testing::Test {
    ScratchFolder folder;
    fs::path user = folder / "user";
    fs::path talk = user / "userData/1/PrivateChat/7/7", times = user / "userData/1/default/ChannelReadTime.bytes";

    // Enters the game, receives messages with this text and pauses the client, which then saves the chat.
    int Play(const std::string& text, uint32_t readTime) const {
        ChatWorld client;
        GamePath::writablePath = user.string();
        client.chat.m_MainPlayerID = 0;  // The player enters the game again and loads the saved files.
        client.chat.OnPlayerCreated(1);
        client.Private(7, text);
        client.Private(8, text);
        client.chat.UpdateChannelReadTime(1, readTime);
        client.chat.SetShieldPrivateChat(readTime > 1);
        client.chat.OnApplicationPause(true);
        return 0;
    }
    static std::string Texts(const fs::path& file) {
        std::string texts;
        for (const CountedPtr<ChatStruct>& message : PrivateChatDeSerializer::GetObject(ReadFile(file)))
            texts += message->msg + "|";
        return texts;
    }
    uint32_t ReadTime() const {
        ChatReadTimes::Times read;
        ChatReadTimes::FromBytes(ReadFile(times), read);
        return read[1];
    }
};

TEST_F(ChatKillTest, EachChatFileIsOldOrNewWhenKilledAtAnyChange) {
    int changes = 1;
    for (;; ++changes) {
        SCOPED_TRACE(fmt::format("killed after change {}", changes));
        fs::remove_all(user);
        fs::create_directories(user);
        ASSERT_TRUE(KillAtChange(user, 1'000'000, [&] { return Play("old", 1); }).finished);
        const KillOutcome outcome = KillAtChange(user, changes, [&] { return Play("new", 2); });
        EXPECT_THAT(Texts(talk), testing::AnyOf("old|", "old|new|"));
        EXPECT_THAT(ReadTime(), testing::AnyOf(1u, 2u));
        if (!outcome.finished && !HasFailure()) continue;
        EXPECT_EQ(Texts(talk), "old|new|");
        EXPECT_EQ(ReadTime(), 2u);
        break;
    }
    EXPECT_GT(changes, 6);
}

}  // namespace
}  // namespace client
