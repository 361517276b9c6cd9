// The device's side of the remote debug console. It connects to a developer's debug server, forwards the log to it and
// executes what it receives: commands (see Receivers.h), lines that begin with "$" as Lua code, and files to store. The
// same lines can be typed on the device.
//
//     BriskDebugTCP::Instance()->ConnectDebugTcp({"192.0.2.7", "9527"});      // tries again every second
//     BriskDebugTCP::Instance()->OnMessage("player.attr", false);
//
// It only connects if the program comes with a key. Until the server has proved that it knows the key (ServerCheck), no
// log entries are sent to it and its commands are ignored.
#pragma once

#include "client/debug/console/DebugArguments.h"
#include "client/debug/console/ServerCheck.h"
#include "client/debug/remote/DebugTCP.h"
#include "engine/core/Component.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace engine {
class InputField;
class Slider;
class Text;
}  // namespace engine

namespace client {

class BriskDebugTCP;
class BriskDebugTCPLogPage;
class CSGUILogView;

class IBriskDebugCommandReceiver {
public:
    virtual ~IBriskDebugCommandReceiver() = default;
    // Executes a command. Returns false if the receiver doesn't know the command.
    virtual bool OnReceiveOnMessage(BriskDebugTCP& owner, const std::string& msg, const DebugArguments& args,
                                    bool remote) = 0;
};

class BriskDebugTCP : public Component {
public:
    enum class InfoType {
        None = 0,
        QualityView = 1,
        PhoneView = 2,
        MemoryView = 3,
        PlayerBuffView = 4,
        SystemInfoView = 5
    };
    BOOST_DESCRIBE_NESTED_ENUM(InfoType, None, QualityView, PhoneView, MemoryView, PlayerBuffView, SystemInfoView)

    // ---- UI elements of the console's panels
    Ref<InputField> m_InputField;
    Ref<Text> m_Log, m_OpenText, m_InfoViewText, m_BRInfoLabel, m_TargetFrameRateSliderText, m_TargetFrameRateText;
    Ref<SceneObject> m_ShortCut, m_LogText, m_Root, m_CamCtrl, m_QualityCtrl, m_RuntimeInspector, m_RuntimeHierarchy,
        m_InfoView;
    Ref<Slider> m_TargetFrameRateSlider;
    Ref<BriskDebugTCPLogPage> m_BriskDebugTCPLogPage;
    Ref<CSGUILogView> m_LogView;
    std::string debugHostURL;
    // updates the text of m_BRInfoLabel; set by client/app
    static inline std::function<void(SceneObject& label)> refreshBRInfoLabel;

    static BriskDebugTCP* Instance() { return instance_.get(); }

    // ---- the connection
    void ConnectDebugTcp(const std::vector<std::string>& args);  // host and port
    void Disconnect();                                           // also stops the attempts to reconnect
    void Echo(const std::string& msg);
    bool isConnected() const { return m_IsConnected; }
    bool isChecked() const { return check_.passed(); }

    // ---- command lines
    void OnSumit(const std::string& val);
    void OnMessage(const std::string& msg, bool remote);
    void OnMessageRecv(const std::string& msg) { OnMessage(msg, true); }
    void SetLogText(const std::string& text);

    // Write a log entry or show a short message. Can be called from any thread: the main thread takes one entry per
    // frame from a queue.
    static void LogThreadSafe(const std::string& message) { Queue(ThreadSafeLogType::Log, message); }
    static void LogErrorThreadSafe(const std::string& message) { Queue(ThreadSafeLogType::Error, message); }
    static void ToastThreadSafe(const std::string& message) { Queue(ThreadSafeLogType::Toast, message); }

    // ---- panels
    void EnableSelf();
    void SetLogView(std::function<std::string()> rFunc);
    void SetViewTab(InfoType tab);
    void CloseInfoView();
    void SetInfoView(const std::string& text);
    void ToggleLog();
    void ToggleMonitor();
    void ShowOperateBtns(bool show);
    bool m_ShowOperateBtns = true;
    Claim<float> gamePace;
    void SetCSGUIManagerActive(bool flag);
    void SetHUDNameActive(bool active) { SetLayersActive("HUDHPNameCanvas", active); }
    void SetHUDFlowActive(bool active) { SetLayersActive("HUDFlowCanvas", active); }

    // ---- information as text
    std::string GetSystemInfo();
    std::string GetMemoryStatistics(bool objectData, bool poolData);
    void GetHierarchy(const std::string& name);

    // ---- file transfers
    void HttpGet(const std::string& url, const std::string& filename);
    void HttpPut(const std::string& url, const std::string& where, const std::string& filename);
    void HttpPost(const std::string& url, const std::string& where, const std::string& filename);
    void Inject(const std::string& url);
    void Inject_One(const std::string& url, const std::string& filename);
    void PingResult(const std::string& address, const std::string& result, float time);

    // ---- tests started by a button
    void Test();
    void TestParseOnePass();

    void Awake() override;
    void Start() override;
    void Update() override;
    void LateUpdate() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(BriskDebugTCP, (Component),
                         (m_InputField, m_Log, m_OpenText, m_InfoViewText, m_BRInfoLabel, m_TargetFrameRateSliderText,
                          m_TargetFrameRateText, m_ShortCut, m_LogText, m_Root, m_CamCtrl, m_QualityCtrl,
                          m_RuntimeInspector, m_RuntimeHierarchy, m_InfoView, m_TargetFrameRateSlider,
                          m_BriskDebugTCPLogPage, m_LogView, Disconnect, OnSumit, OnMessageRecv, EnableSelf,
                          CloseInfoView, SetInfoView, ToggleLog, ToggleMonitor, SetCSGUIManagerActive, SetHUDNameActive,
                          SetHUDFlowActive, GetHierarchy, HttpGet, HttpPut, HttpPost, Inject, Inject_One, Test,
                          TestParseOnePass),
                         (), ())

private:
    enum class ThreadSafeLogType { Log = 0, Error = 1, Toast = 2 };
    struct ThreadSafeLog {
        ThreadSafeLogType type;
        std::string message;
    };
    static constexpr size_t maxWaitingLines = 500;
    static void Queue(ThreadSafeLogType type, const std::string& message);
    static void TakeOneLine();

    using Port = std::optional<int>;
    static Port PortOf(const std::string& text);
    void InstallCallbacks();
    void OnConnect();
    void OnError(const NetErrorEvent& error);
    void OnDisconnet();
    void RetryConnection();
    void Greet();
    void HandleNextPacket();
    void Handle(const DebugUtils::Packet& packet);
    void WatchCheck();
    void ServerPassed();
    void ServerFailed(const char* reason);
    void LetPlainLinesPass(bool pass);
    void RedirectLog(bool flag);
    void Tell(const std::string& line);
    void StoreFile(const DebugUtils::Packet& packet);
    bool RunCommand(const std::string& msg, bool remote);
    void RefreshInfoView();
    void SetLayersActive(std::string_view name, bool active);
    void SetTargetFrameRate(float value);

    static inline Ref<BriskDebugTCP> instance_;
    static inline std::mutex queueLock_;
    static inline std::deque<ThreadSafeLog> s_MessageQueue;

    std::shared_ptr<DebugUtils::DebugTCP> m_DebugTCP;
    std::atomic<bool> m_IsConnected = false, m_IsConnecting = false, ConnectEvt = false, garbled_ = false;
    std::mutex errorLock_;
    std::optional<std::string> m_Error;
    std::vector<std::string> m_ConnectionArguments;
    float m_RetryDebugConnectionCheckTimePass = 0, m_RetryDebugConnectionCheckTimeInterval = 1;
    std::string deviceID;
    ServerCheck check_;
    std::deque<std::string> held_;  // log entries that wait until the server is verified
    std::optional<int> logListener_;
    std::optional<LogType> filterBefore_;

    InfoType m_InfoTypeIndex = InfoType::None;
    std::optional<std::string> m_CachedStringInfo;
    std::vector<std::unique_ptr<IBriskDebugCommandReceiver>> m_BriskDebugCommandReceiver;
};

}  // namespace client
