#include <thread>

#include "client/frame/FrameTypes.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/ApplicationDefines.h"
#include "client/frame/device/AndroidSDKProxy.h"
#include "client/frame/device/DeviceComponent.h"
#include "client/frame/device/IOSSDKHelper.h"
#include "client/frame/device/PCSDKProxy.h"
#include "client/frame/device/PhoneNativeHelper.h"
#include "client/frame/log/TencentBugly.h"
#include "engine/platform/CrashReporter.h"
#include "engine/platform/NativeBridge.h"
#include "engine/platform/Platform.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

using testing::ElementsAre;

// Stands in for a phone and records the calls.
struct PlatformTest : testing::Test {
    TestWorld world;
    std::vector<std::string> calls, answers;
    NativeBridge::Answer answer;

    PlatformTest() {
        RegisterFrameTypes();
        NativeBridge::callStatic = [this](const std::string& name, const std::string& method, const auto& arguments) {
            calls.push_back(fmt::format("{}.{}({})", name, method, fmt::join(arguments, ",")));
            return std::string("4096");
        };
        NativeBridge::callActivity = [this](const std::string& method, const auto& arguments) {
            calls.push_back(fmt::format("{}({})", method, fmt::join(arguments, ",")));
            return std::string("done");
        };
        NativeBridge::setCallback = [this](const std::string&, const std::string&, NativeBridge::Answer given) {
            answer = given;
        };
    }
    ~PlatformTest() {
        world.Quit();
        AndroidSDKProxy::Release();
        PCSDKProxy::Release();
        NativeBridge::callStatic = [](const auto&, const auto&, const auto&) { return std::string(); };
        NativeBridge::callActivity = [](const auto&, const auto&) { return std::string(); };
        NativeBridge::setCallback = [](const auto&, const auto&, auto) {};
        Platform::kind = PlatformKind::WindowsPlayer;
        ApplicationDefines::enableAndroidPlinthProxy = true;
        MsgDispatcher::Instance().OnDestroy();
    }
    SDKAnswers::Callback Note() {
        return [this](const std::string& name, const std::string& json) { answers.push_back(name + json); };
    }
};

}  // namespace

TEST_F(PlatformTest, AndroidAnswersReachScriptsOnePerFrame) {
    Platform::kind = PlatformKind::Android;
    SceneObject::Create("device").AddComponent<DeviceComponent>();
    world.Frame(0.1f);
    std::thread([this] {
        for (const char* name : {"a", "b", "c"}) answer(name, "{}");
    }).join();
    world.Frame(0.1f);
    AndroidSDKProxy::SetCallbacks(Note());
    world.Frame(0.1f);
    EXPECT_THAT(answers, ElementsAre("a{}"));
    world.Frames(5);
    EXPECT_THAT(answers, ElementsAre("a{}", "b{}", "c{}"));

    AndroidSDKProxy::Insance().HideCustomSplash();
    EXPECT_EQ(AndroidSDKProxy::ExecCmdNow("Ask", "1"), "done");
    EXPECT_EQ(AndroidSDKProxy::Invoke("f", "x"), "4096");
    EXPECT_THAT(calls,
                ElementsAre("ExecCmd(HideCustomSplash,)", "ExecCmdNow(Ask,1)", "com.lumora.qz.AndroidAPI.Invoke(f,x)"));
    ApplicationDefines::enableAndroidPlinthProxy = false;
    EXPECT_EQ(AndroidSDKProxy::Invoke("f", "x"), "");
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("AndroidSDKProxy is disabled"));
}

TEST_F(PlatformTest, ScreenRotationIsReportedOnceOnEveryPlatform) {
    Platform::kind = PlatformKind::IPhonePlayer;
    int turns = 0;
    MsgDispatcher::AddEventListener(GlobalEventType::FIT_SCREEN_FOR_WINDOW, [&](const Variant::List&) { ++turns; });
    SceneObject::Create("device").AddComponent<DeviceComponent>();
    world.Frame(0.1f);
    DeviceInfo::orientation = ScreenOrientation::LandscapeRight;
    world.Frames(3);
    DeviceInfo::orientation = ScreenOrientation::LandscapeLeft;
    EXPECT_EQ(turns, 1);
}

TEST_F(PlatformTest, IosAnswersReachTheirCallback) {
    auto& observer = SceneObject::Create("observer").AddComponent<IOSObserver>();
    IOSSDKHelper::Login("{}", [&](const std::string& text) { answers.push_back("login " + text); });
    IOSSDKHelper::ExecuteCmd("pay", "{}", [&](const std::string&) { answers.push_back("replaced"); });
    IOSSDKHelper::ExecuteCmd("pay", "{}", [&](const std::string& text) { answers.push_back("pay " + text); });
    Call(observer, "OnSDKLogin", {"anna"});
    for (int i = 0; i < 2; ++i) observer.OnCmdCallback("pay|{\"a\":\"|\"}");
    observer.OnCmdCallback("no bar");
    EXPECT_THAT(answers, ElementsAre("login anna", "pay {\"a\":\"|\"}"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("Invalid callback format: no bar"));
}

TEST_F(PlatformTest, DeviceInformationIsReadOnDesktopAndAndroid) {
    PhoneNativeHelperDefault desktop;
    DeviceInfo::Detect();
    EXPECT_GT(desktop.GetRAMTotalSpace(), 100);
    EXPECT_EQ(desktop.GetRAMFreeSpace(), 0);
    EXPECT_EQ(desktop.GetCPUTemp(), "-1");
    EXPECT_EQ(desktop.GetIMEI().size(), 32u);
    EXPECT_EQ(world.TakeComplaints().size(), 1u) << "reading the device identifier must be logged";
    PhoneNativeHelperAndroid phone;
    EXPECT_EQ(phone.GetRAMFreeSpace(), 4096);
    EXPECT_EQ(phone.GetCPUTemp(), "4096");
    EXPECT_THAT(calls, ElementsAre("com.lumora.qz.Tools.GetRAMFreeSpace()", "com.lumora.qz.Tools.GetBatteryTemp()"));
}

TEST_F(PlatformTest, CrashReportsContainTheVersion) {
    std::vector<std::string> told;
    CrashReporter::start = [&](const std::string& id) { told.push_back("start " + id); };
    CrashReporter::describe = [&](const std::string& channel, const std::string& version) {
        told.push_back(channel + " " + version);
    };
    AppDataModel::SetAppConfig(PropertiesReader::Load("buglyappid:\nbuglychannel:store"));
    BuglyForIOS().SetAppVersion("12.build1");
    AppDataModel::SetAppConfig(PropertiesReader::Load("buglyappid:0123456789"));
    BuglyForIOS ios;
    BuglyForAndroid("Agent").SetAppVersion("13");
    EXPECT_THAT(told, ElementsAre("store 12.build1", "start 0123456789"));
    EXPECT_THAT(calls, ElementsAre("Agent.SetVersion(13)"));
    CrashReporter::start = [](const std::string&) {};
    CrashReporter::describe = [](const std::string&, const std::string&) {};
    AppDataModel::Reset();
}

}  // namespace client
