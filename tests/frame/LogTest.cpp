#include <thread>

#include "client/frame/FrameTypes.h"
#include "client/frame/log/GameLogger.h"
#include "client/frame/log/LocalLog.h"
#include "client/frame/log/WebRequestLogger.h"
#include "engine/files/Files.h"
#include "engine/json/Json.h"
#include "engine/text/Text.h"
#include "engine/text/Unicode.h"
#include "sample/server/ContentServer.h"
#include "tests/WaitUntil.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

std::vector<std::string> Names(const fs::path& folder) {
    std::vector<std::string> names;
    for (const fs::path& file : FilesBelow(folder)) names.push_back(file.filename().string());
    return names;
}

}  // namespace

// A single test, because the log can only be set up once per process.
TEST(GameLogger, OneLogFileIsKeptPerStart) {
    TestWorld world;
    RegisterFrameTypes();
    ScratchFolder folder;
    WriteAtomically(folder / "path.txt", "not a log");
    for (int i = 1; i <= 6; ++i) {
        fs::path old = folder / fmt::format("log{}.txt", i);
        WriteAtomically(old, "old");
        fs::last_write_time(old, fs::file_time_type::clock::now() - std::chrono::hours(i == 4 ? 100 : i));
    }
    fs::last_write_time(folder / "path.txt", fs::file_time_type::clock::now() - std::chrono::hours(1000));

    GameLogger::enableFileLog = true;
    GameLogger::Init((folder / "log.txt").string(), LoggerLevel::ERROR);
    GameLogger::Init("elsewhere.txt", LoggerLevel::WARNNING);
    EXPECT_THAT(Names(folder.path()), testing::SizeIs(7));
    EXPECT_FALSE(fs::exists(folder / "log4.txt")) << "the oldest log must be deleted";
    EXPECT_TRUE(fs::exists(folder / "path.txt")) << "other files must stay";

    LogWarning("careful");
    LogInfo("not worth a line");
    GameLogger::SaveLogFile("saved by scripts");
    Log::Write(LogType::Exception, "broken", "at a\nat b");
    std::string text = ReadTextFile(GameLogger::logFilename());
    const size_t saved = text.find("\n" + std::string(47, '-') + "\nsaved by scripts\n");
    ASSERT_NE(saved, text.npos) << "the log must be complete after the next error, too";
    Log::filter = LogType::Warning;
    GameLogger::LogInfo("past the filter");
    Log::filter = LogType::Log;
    GameLogger::ShowToast("nobody shows it");
    std::string dashes(117, '-');
    text = ReadTextFile(GameLogger::logFilename());
    EXPECT_TRUE(text.starts_with("careful\n")) << text;
    EXPECT_TRUE(
        text.ends_with("saved by scripts\n" + dashes + "\nbroken\nat a\nat b\n" + dashes + "\npast the filter\n"))
        << text;

    std::string toast;
    GameLogger::showToastAction = [&](const std::string& text, float seconds) {
        toast = fmt::format("{} {}", text, seconds);
    };
    GameLogger::ToastLog("off");
    EXPECT_EQ(toast, "");
    GameLogger::supportToastLog = true;
    GameLogger::ToastLog("on", 3);
    EXPECT_EQ(toast, "on 3");
    GameLogger::showToastAction = nullptr;

    LogOutPutThread::largestFile = 100'000;
    const std::string character = "\xE9\x93\x83";
    Log::echo = false;
    for (int i = 0; i < 100; ++i) {
        std::string page = fmt::format("endless {}", i);
        while (page.size() < 200'000) page += character;
        LogError("{}", page);
        if (i > 0) EXPECT_THAT(ReadTextFile(GameLogger::logFilename()), HasSubstr(fmt::format("endless {}", i - 1)));
    }
    const std::string full = ReadTextFile(GameLogger::logFilename());
    EXPECT_LT(full.size(), 100'000u);
    EXPECT_TRUE(IsValidUtf8(full.substr(full.find("endless 99")))) << "a line must not be cut within a character";
    EXPECT_THAT(full,
                testing::AllOf(testing::StartsWith("careful\n"), HasSubstr("endless 99"), HasSubstr("bytes more")));
    Log::echo = true;
    LogOutPutThread::largestFile = 16 << 20;
    GameLogger::Fini();
    GameLogger::enableFileLog = false;
    world.TakeComplaints();
}

TEST(LocalLog, LocalLogUsesItsPrefixFileAndGroupSwitch) {
    TestWorld world;
    ScratchFolder folder;
    std::string file = (folder / "sub" / "map.log").string();
    LocalLog log("Map", LocalLog::PrefixMode::SQBracketSpace, true, file);
    log.LogWarning("tile {} is missing", 12);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("LocalLog> [Map] tile 12 is missing"));
    EXPECT_THAT(ReadTextFile(file), testing::EndsWith(" : LocalLog> [Map] tile 12 is missing\n"));
    LocalLogGroup::Find(log.logPrefix)->SetEnabled(false);
    LocalLog late("Map", LocalLog::PrefixMode::SQBracketSpace);
    log.LogWarning("silent");
    late.LogWarning("silent");
    LocalLogGroup::Find(log.logPrefix)->SetEnabled(true);
    late.LogWarning("again");
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("LocalLog> [Map] again"));
}

struct WebRequestLoggerTest : testing::Test {
    TestWorld world;
    WebRequestLogger* logger = nullptr;
    std::vector<std::string> errors;
    WebRequestLoggerTest() {
        RegisterFrameTypes();
        logger = &SceneObject::Create("logger").AddComponent<WebRequestLogger>();
        logger->SetOptions(0, 0, 1);
        logger->Initialize({}, 3, 5, [this](const std::string& error) { errors.push_back(error); });
    }
    ~WebRequestLoggerTest() {
        logger->ResetRequest("", true);
        world.TakeComplaints();
    }
    template <class F>
    void FramesUntil(F done) {
        EXPECT_TRUE(WaitUntil(done, [&] { world.Frame(0.01f); }));
    }
};

TEST_F(WebRequestLoggerTest, SelectedMessagesArePostedAsJson) {
    sample::ContentServer server;
    logger->Initialize(
        {R"({"enabled":true,"sendStackTrace":true,"enableIfLogStringStartsWith":null,"disableIfStackTraceRegex":"noise\\d"})",
         "{}", R"({"enabled":true})", R"({"enableIfLogStringStartsWith":"!"})"},
        3, 5);
    logger->ResetRequest(server.address() + "/log", false);
    logger->SetPostFields({"who\"", "string", "anna\n", "zone", "int", "12", "odd", "int", "x y"});
    logger->SetServerTime(1700000000);
    Log::Write(LogType::Error, "a \"b\"", "at c");
    Log::Write(LogType::Error, "dropped", "noise1");
    Log::Write(LogType::Assert, "off now");
    Log::Write(LogType::Warning, "$*>its own line");
    LogInfo("plain");
    LogInfo("!marked");
    FramesUntil([&] { return server.log().size() == 2; });

    std::string body = server.log()[0].body;
    ASSERT_THAT(body, testing::StartsWith("counter=error&data="));
    std::string data = UnescapeUrl(body.substr(body.rfind('=') + 1));
    boost::json::value json = ParseJson(data);
    EXPECT_EQ(WriteJson(json),
              R"({"who\"":"anna\n","zone":12,"odd":"x y","timestamp":1700000000,"content":"a%20%22b%22at%20c"})");
    EXPECT_THAT(server.log()[1].body, HasSubstr("%2521marked"));
    EXPECT_THAT(errors, testing::IsEmpty());
}

TEST_F(WebRequestLoggerTest, ReportsAreLimitedWhileTheServerIsAway) {
    sample::ContentServer server;
    logger->ResetRequest(server.address() + "/log", true);
    for (int i = 0; i < 1000; ++i) LogError("again");
    for (int i = 0; i < 1000; ++i) LogError("error {}", i);
    FramesUntil([&] { return server.log().size() == 100; });
    world.Frames(50);
    ASSERT_EQ(server.log().size(), 100u);
    EXPECT_THAT(server.log()[6].body, HasSubstr("error%25200")) << "the first reports must be kept";
    LogError("error 999");
    FramesUntil([&] { return server.log().size() == 101; });
}

TEST_F(WebRequestLoggerTest, RepeatedLogTextIsSentSixTimesAtMostAndFailuresRetriedOnce) {
    sample::ContentServer server;
    WebRequestLogger::sendLogWithPostRequest = false;
    logger->ResetRequest(server.address() + "/log?text=", true);
    for (int i = 0; i < 10; ++i) LogError("again");
    FramesUntil([&] { return server.log().size() == 6; });
    server.SetFaults({.status = 503});
    LogError("other");
    FramesUntil([&] { return errors.size() == 2; });
    world.Frames(20);
    WebRequestLogger::sendLogWithPostRequest = true;
    EXPECT_EQ(server.log().size(), 8u);
    EXPECT_THAT(server.log()[0].query, HasSubstr("again"));
}

}  // namespace client
