#include "client/debug/console/BriskDebugTCP.h"

#include "client/common/FTP.h"
#include "client/debug/console/BriskDebugTCPLogPage.h"
#include "client/debug/console/DebugFiles.h"
#include "client/debug/console/Receivers.h"
#include "client/frame/config/DebugServerKey.h"
#include "client/frame/config/GamePath.h"
#include "client/frame/contracts/IDebugConsole.h"
#include "client/frame/log/GameLogger.h"
#include "client/script_api/ApplicationInterface.h"
#include "engine/core/Time.h"
#include "engine/files/Files.h"
#include "engine/lua/ScriptState.h"
#include "engine/math/Random.h"
#include "engine/platform/Application.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/text/Text.h"

namespace client {

using DebugUtils::DebugTCP;
using DebugUtils::Packet;
using DebugUtils::PacketType;

// ---- start and end of the console

void BriskDebugTCP::Awake() {
    instance_ = this;
    deviceID = UniqueId::New().Text();
    if (m_InputField) m_InputField->onEndEdit.Add({this, &BriskDebugTCP::OnSumit});
    FTP::logCallback = LogThreadSafe;
    Packet::onBeforeWriteFileCallback = [](const std::string& path) {
        fs::create_directories(fs::path(path).parent_path());
    };
    ApplicationInterface::debugServer = [](const std::string& ip, const std::string& port) {
        if (BriskDebugTCP* console = Instance())
            ip.empty() ? console->Disconnect() : console->ConnectDebugTcp({ip, port});
    };
    IDebugConsole::SetLogView = [](std::function<std::string()> content) {
        if (BriskDebugTCP* console = Instance()) console->SetLogView(std::move(content));
    };
    if (!m_TargetFrameRateSlider) return;
    m_TargetFrameRateSlider->SetValue(float(Application::targetFrameRate));
    m_TargetFrameRateSlider->onValueChanged.Add({this, &BriskDebugTCP::SetTargetFrameRate});
    SetTargetFrameRate(float(Application::targetFrameRate));
}

void BriskDebugTCP::Start() {
    const fs::path file = fs::path(GamePath::cachePath) / "debug_server.txt";
    if (!fs::exists(file)) return;
    const std::string address(Trim(ReadTextFile(file)));
    const size_t colon = address.rfind(':');  // IPv6 addresses contain colons, too
    ConnectDebugTcp(colon == address.npos ? std::vector{address}
                                          : std::vector{address.substr(0, colon), address.substr(colon + 1)});
}

void BriskDebugTCP::OnDestroy() {
    RedirectLog(false);
    if (m_DebugTCP) {
        m_DebugTCP->Disconnect(false);
        std::scoped_lock guard(m_DebugTCP->callbackLock);
        m_DebugTCP->OnErrorCallback = nullptr;
        m_DebugTCP->packetReader.errorLogCallback = nullptr;
    }
    m_DebugTCP.reset();
    LetPlainLinesPass(false);
    if (instance_ != Ref<BriskDebugTCP>(this)) return;
    FTP::logCallback = nullptr;
    Packet::onBeforeWriteFileCallback = nullptr;
    ApplicationInterface::debugServer = nullptr;
    IDebugConsole::SetLogView = [](std::function<std::string()>) {};
}

void BriskDebugTCP::Update() {
    RetryConnection();
    TakeOneLine();
    if (m_TargetFrameRateText) m_TargetFrameRateText->SetText(std::to_string(Application::targetFrameRate));
    if (!m_DebugTCP) return;
    if (m_IsConnected) {
        if (ConnectEvt.exchange(false)) Greet();
        HandleNextPacket();
        WatchCheck();  // checks the time limit last, since the server's answer may have arrived during a long frame
    }
    std::scoped_lock guard(errorLock_);
    if (m_Error && m_Log) m_Log->SetText(*m_Error);
    m_Error.reset();
}

// ---- log entries from other threads

void BriskDebugTCP::Queue(ThreadSafeLogType type, const std::string& message) {
    std::scoped_lock guard(queueLock_);
    if (s_MessageQueue.size() == maxWaitingLines) s_MessageQueue.pop_front();
    s_MessageQueue.push_back({type, message});
}

void BriskDebugTCP::TakeOneLine() {
    std::unique_lock guard(queueLock_);
    if (s_MessageQueue.empty()) return;
    const ThreadSafeLog line = std::move(s_MessageQueue.front());
    s_MessageQueue.pop_front();
    guard.unlock();
    if (line.type == ThreadSafeLogType::Log) LogInfo("{}", line.message);
    if (line.type == ThreadSafeLogType::Error) LogError("{}", line.message);
    if (line.type == ThreadSafeLogType::Toast) GameLogger::ShowToast(line.message, LogType::Warning, 3);
}

// ---- the connection

BriskDebugTCP::Port BriskDebugTCP::PortOf(const std::string& text) {
    const std::optional<int> port = ParseNumber<int>(text);
    return port && *port > 0 && *port <= 65535 ? port : std::nullopt;
}

void BriskDebugTCP::ConnectDebugTcp(const std::vector<std::string>& args) {
    if (args.size() < 2) {
        LogError("ConnectDebugTcp args == null or args.Length < 2");
        return;
    }
    const Port port = PortOf(args[1]);
    if (!port) throw BadArgument(fmt::format("\"{}\" is not the port of a debug server", args[1]));
    if (!DebugServerKey::exists()) {
        LogWarning(
            "the debug console doesn't connect: without a debug.serverKey in the configuration, it can't verify the "
            "server");
        return;
    }
    m_ConnectionArguments = args;
    if (m_DebugTCP)
        m_DebugTCP->Disconnect(true);
    else
        m_DebugTCP = std::make_shared<DebugTCP>();
    check_.End();
    held_.clear();
    garbled_ = false;
    m_IsConnecting = true;
    InstallCallbacks();
    RedirectLog(true);
    m_DebugTCP->packetReader.maxPayload = ServerCheck::longestAnswer;
    m_DebugTCP->Connect(args[0], *port);
}

// Sets the callbacks of the connection, which run on network threads.
void BriskDebugTCP::InstallCallbacks() {
    std::scoped_lock guard(m_DebugTCP->callbackLock);
    m_DebugTCP->OnConnectedCallback = [this](uint32_t) { OnConnect(); };
    m_DebugTCP->OnErrorCallback = [this](const NetErrorEvent& error) { OnError(error); };
    m_DebugTCP->OnDisconnectCallback = [this] { OnDisconnet(); };
    m_DebugTCP->packetReader.errorLogCallback = [this](const std::string& line) {
        garbled_ = true;
        LogErrorThreadSafe(line);
    };
}

void BriskDebugTCP::OnConnect() {
    m_IsConnecting = false;
    ConnectEvt = true;
    m_IsConnected = true;
    ToastThreadSafe(
        fmt::format("<color=green>DebugTCP.OnConnect</color> {} {}", m_DebugTCP->Address, m_DebugTCP->Port));
}

void BriskDebugTCP::OnError(const NetErrorEvent& error) {
    m_IsConnecting = m_IsConnected = false;
    std::scoped_lock guard(errorLock_);
    m_Error = fmt::format("OnSocketError {} {} {}", TypeOf<NetRet>().EnumName(int(error.m_errorType)),
                          NameOf(error.m_errorCode), error.m_errorMsg);
}

void BriskDebugTCP::OnDisconnet() {
    if (m_IsConnected)
        ToastThreadSafe(
            fmt::format("<color=yellow>DebugTCP.OnDisconnet</color> {} {}", m_DebugTCP->Address, m_DebugTCP->Port));
    m_IsConnecting = m_IsConnected = false;
}

void BriskDebugTCP::Disconnect() {
    m_ConnectionArguments.clear();
    check_.End();
    held_.clear();
    LetPlainLinesPass(false);
    if (m_DebugTCP) m_DebugTCP->Disconnect(true);
}

void BriskDebugTCP::RetryConnection() {
    if (m_IsConnecting || m_IsConnected || m_ConnectionArguments.empty()) return;
    LetPlainLinesPass(false);
    // Unscaled, since a command may have stopped the game's time.
    m_RetryDebugConnectionCheckTimePass += Time::unscaledDelta();
    if (m_RetryDebugConnectionCheckTimePass < m_RetryDebugConnectionCheckTimeInterval) return;
    m_RetryDebugConnectionCheckTimePass = 0;
    ConnectDebugTcp(std::vector(m_ConnectionArguments));
}

// ---- received packets

void BriskDebugTCP::Handle(const Packet& packet) {
    try {
        if (packet.type == PacketType::File) StoreFile(packet);
        if (packet.type == PacketType::String) OnMessage(packet.stringData(), true);
    } catch (const std::exception& e) {
        LogError("{}", e.what());
    }
}

void BriskDebugTCP::StoreFile(const Packet& packet) {
    const size_t nameSize = packet.byteDataLength() > 1 ? packet.byteData()[0] + packet.byteData()[1] * 256u : 0;
    const std::string_view name =
        AsText(packet.byteData()).substr(std::min<size_t>(2, packet.byteDataLength()), nameSize);
    if (name.find_first_of("\r\n") != name.npos) throw BadArgument("a pushed file has a line break in its name");
    const std::string path = packet.WriteFile(GamePath::cachePath);
    AppendToFile(fs::path(GamePath::cachePath) / syncFileList, AsBytes(path + "\n"));
    Echo("Download file from debug.server : " + path);
}

// ---- command lines

void BriskDebugTCP::OnSumit(const std::string& val) {
    try {
        if (!val.starts_with("connect ")) return OnMessage(val, false);
        const std::string address(Trim(ReplaceAll(val, "connect", "")));
        if (m_Log) m_Log->SetText("connecting to " + address);
        const size_t colon = address.rfind(':');
        ConnectDebugTcp(colon == address.npos ? std::vector{address}
                                              : std::vector{address.substr(0, colon), address.substr(colon + 1)});
        if (m_InputField) m_InputField->SetText("");
    } catch (const std::exception& e) {
        if (m_Log) m_Log->SetText(e.what());
        if (Application::isDebugBuild) LogException(e);
    }
}

void BriskDebugTCP::OnMessage(const std::string& msg, bool remote) {
    if (!msg.starts_with("remoteControl")) Echo(msg);
    if (msg.starts_with('$')) {
        if (!ScriptState::exists()) throw InvalidOperation("there are no scripts yet");
        ScriptState::current().Run(msg.substr(1));
        return;
    }
    if (m_Log) m_Log->SetText(msg);
    if (RunCommand(msg, remote)) return;
    const std::string answer = "command not found : " + msg;
    Echo(answer);
    if (m_Log) m_Log->SetText(answer);
}

bool BriskDebugTCP::RunCommand(const std::string& msg, bool remote) {
    if (m_BriskDebugCommandReceiver.empty()) m_BriskDebugCommandReceiver = MakeCommandReceivers();
    const DebugArguments args(msg);
    for (size_t i = 0; i < m_BriskDebugCommandReceiver.size(); ++i)
        if (m_BriskDebugCommandReceiver[i]->OnReceiveOnMessage(*this, msg, args, remote)) return true;
    return false;
}

void BriskDebugTCP::SetLogText(const std::string& text) {
    if (m_Log) m_Log->SetText(text);
    LogWarning("[BriskDebugTCP]{}", text);
}

}  // namespace client
