#include "client/frame/config/GamePath.h"
#include "client/script/Serialzer.h"
#include "client/script/UserLocalSetting.h"
#include "engine/files/Files.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace client {
namespace {

struct UserDataTest : testing::Test {
    ScratchFolder folder;
    UserDataTest() { GamePath::writablePath = folder.path().string(); }
};

TEST_F(UserDataTest, SettingsSurviveSpecialCharacters) {
    UserLocalSetting settings("12");
    settings.Set("a", "x;y=z");
    settings.Set("b;", "");
    settings.SaveChange();
    EXPECT_EQ(ReadTextFile(folder / "userData/12/Setting"), "a=x$%^Ry@#$!z;b$%^R=;");
    UserLocalSetting again = UserLocalSetting::CreateUserLoacl("12");
    EXPECT_EQ(again.Get("a"), "x;y=z");
    EXPECT_EQ(again.Get("b;"), "");
    EXPECT_EQ(again.Get("c"), std::nullopt);
    WriteAtomically(folder / "userData/13/Setting", std::string_view("junk;good=1=2"));
    EXPECT_EQ(UserLocalSetting("13").Get("good"), "1");
}

TEST_F(UserDataTest, FilesStayInsideThePlayersFolder) {
    WriteUserDataHelper history("12", "44", "PrivateChat");
    EXPECT_EQ(history.ReadAllBytes("44"), std::nullopt);
    history.WriteAllBytes("44", AsBytes("hello"));
    EXPECT_EQ(ReadTextFile(folder / "userData/12/PrivateChat/44/44"), "hello");
    for (const char* name : {"../x", "..", "a/b", "a\\b", ""})
        EXPECT_THROW(history.WriteAllBytes(name, {}), BadArgument) << name;
    EXPECT_THROW(WriteUserDataHelper("..", "", "").StorePath(), BadArgument);
    EXPECT_THROW(WriteUserDataHelper("12", "/etc", "").StorePath(), BadArgument);
    EXPECT_THROW(UserLocalSetting("a/../../b"), BadArgument);
}

TEST(SerialzerTest, SerializedDataReadsBackAndTruncatedDataThrows) {
    Serialzer out(64);
    out.WriteInt(-5);
    out.WriteString("");
    out.WriteBool(true);
    EXPECT_EQ(out.GetBuffer().size(), 64u);
    DateTime now = DateTime::Of(2024, 2, 29, 23, 5, 1);
    out.WriteDateTime(now);
    out.WriteString(std::string(200, 'x'));
    Bytes bytes = out.GetBuffer();
    EXPECT_GE(bytes.size(), 225u);
    DeSerialzer in;
    EXPECT_THROW(in.ReadInt(), InvalidOperation);
    in.SetData(bytes);
    EXPECT_EQ(in.ReadInt(), -5);
    EXPECT_EQ(in.ReadString(), "");
    EXPECT_TRUE(in.ReadBool());
    EXPECT_EQ(in.ReadDateTime(), now);
    EXPECT_EQ(in.ReadString().size(), 200u);
    in.SetData(Bytes{200, 1});
    EXPECT_THROW(in.ReadString(), PastTheEnd);
    in.SetData(Bytes{1});
    EXPECT_THROW(in.ReadInt(), PastTheEnd);
}

}  // namespace
}  // namespace client
