// The commands of the debug console, typed on the device.
#include "client/chat/service/ChatInterface.h"
#include "client/debug/console/BriskDebugTCPLogPage.h"
#include "client/debug/console/CSGUIErrorBox.h"
#include "client/debug/console/DebugFiles.h"
#include "client/frame/log/GameLogger.h"
#include "client/render/quality/DynamicResolutionManager.h"
#include "engine/core/Time.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/controls/Dropdown.h"
#include "engine/ui/text/Text.h"
#include "tests/debug/ConsoleWorld.h"

namespace client {
namespace {

using testing::HasSubstr;

struct CommandsTest : testing::Test {
    ConsoleWorld world;
    Text& answer = MakeText();
    std::string log;
    int listener =
        Log::AddListener([this](const std::string& line, const std::string&, LogType) { log += line + "\n"; });

    CommandsTest() { world.console->m_Log = &answer; }
    ~CommandsTest() override {
        Log::RemoveListener(listener);
        world.world.TakeComplaints();
    }
    static Text& MakeText() {
        RegisterInterfaceTypes();
        return SceneObject::Create("answer").AddComponent<Text>();
    }
    std::string Type(const std::string& line) {
        log.clear();
        world.console->OnSumit(line);
        return log;
    }
};

TEST_F(CommandsTest, CommandsAnswerInTheLog) {
    const std::pair<const char*, const char*> cases[] = {
        {"phone.mem", "GetROMTotalSpace:0\n"},
        {"appconfig.api", "appconfig.api = "},
        {"player.attr", "player.attr no player\n"},
        {"player.ai", "player.ai no player\n"},
        {"entity.attrView 7", "entity.attrView no entity\n"},
        {"FDL.loaded", "FDL.loaded begin\nFDL.loaded end\n"},
        {"FDL.waiting", "FDL.waiting begin\nFDL.waiting end\n"},
        {"kiln.renderSettings.fog", "[BriskDebugTCP]renderSettings.fog:False\n"},
        {"systemInfo", "Application.targetFrameRate"},
        {"systemInfo", "TextureFormat Sample is Support\n\tformat Rgba8 gFormat Rgba8 isSupport "},
        {"pool.dumpInActive", ""},
        {"show.allCameraState", ""},
    };
    for (const auto& [line, expected] : cases) {
        EXPECT_THAT(Type(line), HasSubstr(expected)) << line;
        EXPECT_EQ(answer.text().find("command not found"), std::string::npos) << line;
    }
    Type("Phone.mem");
    EXPECT_EQ(answer.text(), "command not found : Phone.mem");
}

TEST_F(CommandsTest, InvalidCommandArgumentsAreRejected) {
    const std::pair<const char*, const char*> cases[] = {
        {"file.write a.txt", "file.write wants at least 2 words after it"},
        {"file.write ../a.txt x", "../a.txt"},
        {"kiln.Time.timeScale nan", "is not a number"},
        {"chatSystem.debugLogType much", "is not a number"},
        {"editor.alpha 1", "editor.alpha wants at least 2"},
        {"connect 127.0.0.1:port", "is not the port"},
    };
    for (const auto& [line, expected] : cases) {
        Type(line);
        EXPECT_THAT(answer.text(), HasSubstr(expected)) << line;
    }
}

TEST_F(CommandsTest, CommandsSwitchSettingsAndPanels) {
    Type("kiln.Time.timeScale");
    EXPECT_EQ(Time::scale(), 0);
    Type("kiln.Time.timeScale 0.25");
    EXPECT_EQ(Time::scale(), 0.25f);
    Type("logIO 1");
    EXPECT_TRUE(GameLogger::sLogIO);
    Type("logIO 0");
    EXPECT_FALSE(GameLogger::sLogIO);
    Type("chatSystem.debugLogType 2");
    EXPECT_EQ(std::exchange(ChatSystemUtls::debugLogType, 0), 2);

    SceneObject& panel = SceneObject::Create("inspector");
    panel.AddComponent<CanvasGroup>();
    world.console->m_RuntimeInspector = &panel;
    Type("editor.alpha x 0.5");
    EXPECT_EQ(panel.GetComponent<CanvasGroup>()->alpha(), 0.5f);
    Type("editor.active");
    EXPECT_FALSE(panel.activeSelf());

    Type("kiln.dynamicResolution");  // Without a panel, the command must do nothing.
    SceneObject::Create("resolution").AddComponent<DynamicResolutionManager>([&](auto& made) {
        made.debugPanel = &panel;
    });
    Type("kiln.dynamicResolution");
    EXPECT_TRUE(panel.activeSelf());
    Type("kiln.dynamicResolution");
    EXPECT_FALSE(panel.activeSelf());
}

TEST_F(CommandsTest, FileCommandsStayInTheirFolders) {
    Type("debug.server 127.0.0.1");
    EXPECT_FALSE(fs::exists(CacheFile("debug_server.txt")));
    Type("debug.server 127.0.0.1 9527");
    EXPECT_EQ(ReadTextFile(CacheFile("debug_server.txt")), "127.0.0.1:9527");
    Type("file.write note.txt two words");
    EXPECT_EQ(ReadTextFile(world.folder / "note.txt"), "two");
    Type("appconfig.write entry other");
    EXPECT_EQ(PropertiesReader::LoadFormFile((world.folder / "AppConfig.json").string()).GetString("entry"), "other");
    Type("file.deldir");
    EXPECT_FALSE(fs::exists(world.folder / "note.txt"));
    EXPECT_TRUE(fs::exists(CacheFile("debug_server.txt")));
}

// The downloaded files may be scripts. The host doesn't exist, so a request that isn't refused fails with another
// error.
TEST_F(CommandsTest, CodeIsNotDownloadedOverPlainHttp) {
    const std::string address = "http://content.invalid/files?key=secret",
                      refused = "would download code over plain http";
    for (const std::function<void()>& fetch : std::initializer_list<std::function<void()>>{
             [&] { world.console->OnSumit("http.get " + address + " hero.lua"); },
             [&] { world.console->Inject(address); },
             [&] { world.console->Inject_One(address, "hero.lua"); },
         }) {
        log.clear();
        fetch();
        EXPECT_TRUE(world.Until([&] { return log.find(refused) != log.npos; })) << log;
        EXPECT_EQ(log.find("secret"), log.npos) << log;
    }
}

TEST_F(CommandsTest, LogPageShowsTheNewestEntriesOfAType) {
    Text& shown = SceneObject::Create("shown").AddComponent<Text>();
    Dropdown& filter = SceneObject::Create("filter").AddComponent<Dropdown>();
    filter.AddOptions({"all", "warnings", "errors"});
    auto& page = SceneObject::Create("page").AddComponent<BriskDebugTCPLogPage>([&](BriskDebugTCPLogPage& made) {
        made.m_LogText = &shown;
        made.m_LogTypeDropdown = &filter;
        made.m_LogMax = 3;
    });
    LogInfo("one");
    LogWarning("two");
    LogError("three");
    LogInfo("four");
    EXPECT_EQ(page.GetDisplay().size(), 3u) << "the oldest entry must be dropped";
    page.Lastest();
    EXPECT_THAT(shown.text(), HasSubstr("four"));
    filter.SetValue(2);
    page.Lastest();
    EXPECT_THAT(shown.text(), HasSubstr("three"));
    page.NextPage();
    EXPECT_THAT(shown.text(), HasSubstr("three"));
}

TEST_F(CommandsTest, ErrorBoxCountsErrorsWhileHidden) {
    auto& box = SceneObject::Create("box").AddComponent<CSGUIErrorBox>(
        [](CSGUIErrorBox& made) { made.m_MessageCount = &SceneObject::Create("count").AddComponent<Text>(); });
    for (const char* each : {"a", "b", "c"}) box.AddLog(each);
    world.world.Frames(2);
    EXPECT_EQ(box.m_MessageCount->text(), "3/3");
    Type("debug.errorBox 0");
    EXPECT_FALSE(box.sceneObject().activeSelf());
    box.AddLog("d");
    world.world.Frames(2);
    EXPECT_EQ(box.m_MessageCount->text(), "4/4");

    SceneObject* deep = &SceneObject::Create("1");
    for (const char* name : {"2", "3", "4", "5", "6"}) deep = &SceneObject::Create(name, &deep->transform());
    EXPECT_EQ(CSGUIErrorBox::PathOf(deep->transform()), "../2/3/4/5/6");
    EXPECT_EQ(CSGUIErrorBox::PathOf(*deep->transform().parent()), "1/2/3/4/5");
}

}  // namespace
}  // namespace client
