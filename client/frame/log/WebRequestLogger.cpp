// Decides which log messages are sent to the server, and how often the same message.
#include "client/frame/log/WebRequestLogger.h"
#include "engine/core/Time.h"
#include "engine/json/Json.h"
#include "engine/text/Regex.h"
#include "engine/text/Text.h"
#include "engine/web/WebRequest.h"

namespace client {
namespace {

WebRequestLogger::LogTypeFilter ReadFilter(const std::string& text) {
    boost::json::value json = ParseJson(text, "log filter");
    const boost::json::object& object = json.as_object();
    WebRequestLogger::LogTypeFilter filter;
    ReadMember(object, "enabled", filter.enabled);
    ReadMember(object, "sendStackTrace", filter.sendStackTrace);
    ReadMember(object, "skipLuaInterfaceStackTrace", filter.skipLuaInterfaceStackTrace);
    ReadMember(object, "enableIfLogStringStartsWith", filter.enableIfLogStringStartsWith);
    std::string pattern;
    ReadMember(object, "disableIfStackTraceRegex", pattern);
    if (!pattern.empty()) filter.disableIfStackTraceRegex = Regex::Cached(pattern);
    return filter;
}

bool IsJson(const std::string& text) {
    try {
        ParseJson(text);
        return true;
    } catch (const FormatError&) {
        return false;
    }
}

}  // namespace

bool WebRequestLogger::LogTypeFilter::Lets(const std::string& message, const std::string& stackTrace) const {
    const std::string& start = enableIfLogStringStartsWith;
    if (!enabled && (start.empty() || !message.starts_with(start))) return false;
    return stackTrace.empty() || !disableIfStackTraceRegex || !disableIfStackTraceRegex->IsMatch(stackTrace);
}

void WebRequestLogger::Initialize(const std::vector<std::string>& logTypeFilter, int timeout, int sameLogMaxCount,
                                  std::function<void(const std::string&)> onError) {
    for (size_t i = 0; i < std::min(logTypeFilter.size(), m_LogTypeFilter.size()); ++i)
        m_LogTypeFilter[i] = ReadFilter(logTypeFilter[i]);
    webRequestTimeout = timeout;
    sameLogSendMaxCount = sameLogMaxCount;
    onErrorCallback = std::move(onError);
}

void WebRequestLogger::SetOptions(float sendInterval, float errorWait, int retryCount) {
    m_KilnWebRequestInterval = sendInterval;
    m_KilnWebRequestErrorInterval = errorWait;
    m_RetryCount = retryCount;
}

void WebRequestLogger::ResetRequest(const std::string& inputBaseURL, bool clearWaitingList) {
    baseUri = inputBaseURL;
    Listen(!baseUri.empty());
    if (!clearWaitingList) return;
    m_SameLogCount.clear();
    m_WebRequestLoggerEntryQueue.clear();
    m_ProcessCoroutine.Stop();
}

void WebRequestLogger::SetPostFields(const std::vector<std::string>& kvDict) {
    m_FormFields["counter"] = "error";
    m_PostFieldDataJsonString = "{\n";
    for (size_t i = 0; i + 2 < kvDict.size(); i += 3) {
        const std::string& value = kvDict[i + 2];
        bool plain = kvDict[i + 1] != "string" && IsJson(value);
        m_PostFieldDataJsonString += QuoteJson(kvDict[i]) + ":" + (plain ? value : QuoteJson(value)) + ",\n";
    }
}

void WebRequestLogger::SetServerTime(int serverTime) {
    m_ServerTime = serverTime;
    m_ClientUnscaleTime = Time::unscaledTime();
}

void WebRequestLogger::Listen(bool on) {
    if (on && !m_Listener)
        m_Listener = Log::AddListener([this](const std::string& message, const std::string& stack, LogType type) {
            AppendLog(message, stack, type);
        });
    if (!on && m_Listener) Log::RemoveListener(std::exchange(m_Listener, 0));
}

void WebRequestLogger::OnApplicationQuit() {
    Listen(false);
    m_ProcessCoroutine.Stop();
}

void WebRequestLogger::OnDestroy() {
    Listen(false);
    SharedSingletonBehaviour::OnDestroy();
}

void WebRequestLogger::AppendLog(const std::string& logString, const std::string& stackTrace, LogType type) {
    const LogTypeFilter& filter = m_LogTypeFilter[size_t(type)];
    if (baseUri.empty() || !filter.Lets(logString, stackTrace)) return;
    if (type == LogType::Warning && logString.starts_with(DEBUG_PREFIX)) return;
    bool skipStack = !filter.sendStackTrace ||
                     (filter.skipLuaInterfaceStackTrace && stackTrace.find(scriptStackMarker) != stackTrace.npos);
    const std::string stack = skipStack ? "" : stackTrace;
    if (!IsWanted(logString + stack)) return;
    int timestamp = m_ServerTime + int(std::floor(Time::unscaledTime() - m_ClientUnscaleTime));
    m_WebRequestLoggerEntryQueue.push_back({baseUri, logString, stack, timestamp});
    if (m_ProcessCoroutine.isDone()) m_ProcessCoroutine = StartSequence(ProcessQueue());
}

// Limits the queue and how often the same text is sent. While the server can't be reached, thousands of messages may be
// logged; the first ones are the most useful.
bool WebRequestLogger::IsWanted(const std::string& text) {
    constexpr size_t maxWaiting = 100;
    if (m_WebRequestLoggerEntryQueue.size() >= maxWaiting) return false;
    int& count = m_SameLogCount[std::hash<std::string>()(text)];
    if (count > sameLogSendMaxCount) return false;
    ++count;
    return true;
}

Sequence WebRequestLogger::ProcessQueue() {
    co_await NextFrame();
    while (!m_WebRequestLoggerEntryQueue.empty()) {
        WebRequestLoggerEntry entry = std::move(m_WebRequestLoggerEntryQueue.front());
        m_WebRequestLoggerEntryQueue.pop_front();
        std::string text = EscapeUrl(entry.logString) + EscapeUrl(entry.stackTrace);
        if (!sendLogWithPostRequest) text = entry.baseUri + text;
        co_await NextFrame();
        co_await Send(std::move(entry), std::move(text));
        co_await NextFrame();
    }
}

std::string WebRequestLogger::PostData(const std::string& content, int timestamp) const {
    return fmt::format("{}\"timestamp\":{},\n\"content\":{}\n}}\n", m_PostFieldDataJsonString, timestamp,
                       QuoteJson(content));
}

WebRequest WebRequestLogger::MakeRequest(const WebRequestLoggerEntry& entry, const std::string& text) const {
    if (!sendLogWithPostRequest) {
        if (debugSendLog) LogWarning("{}Http.Get.Send>{}", DEBUG_PREFIX, text);
        return WebRequest::Get(text);
    }
    std::string data = PostData(text, entry.timestamp);
    if (debugSendLog) LogWarning("{}Http.Post.Send>{},{}", DEBUG_PREFIX, entry.baseUri, data);
    WebRequest::Fields fields(m_FormFields.begin(), m_FormFields.end());
    fields.emplace_back("data", data);
    return WebRequest::PostForm(entry.baseUri, fields);
}

Sequence WebRequestLogger::Send(WebRequestLoggerEntry entry, std::string text) {
    const bool post = sendLogWithPostRequest;
    for (int i = 0; i <= m_RetryCount; ++i) {
        std::optional<std::string> error;
        {
            WebRequest request = MakeRequest(entry, text);
            request.SetTimeout(webRequestTimeout);
            request.Send();
            co_await request;
            if (debugSendLog)
                LogWarning("{}Http.{}.Result>{},{}{}", DEBUG_PREFIX, post ? "Post" : "Get",
                           boost::describe::enum_to_string(request.result(), "?"), request.status(),
                           post ? "," + request.content() : "");
            error = Judge(request);
        }
        if (!error) break;
        if (onErrorCallback) onErrorCallback(*error);
        co_await Seconds(m_KilnWebRequestErrorInterval);
    }
    co_await Seconds(m_KilnWebRequestInterval);
}

std::optional<std::string> WebRequestLogger::Judge(const WebRequest& request) {
    if (dontCheckWebRequestResult) return std::nullopt;
    if (request.result() != WebResult::Success) return request.error().value_or("");
    const std::string& body = request.content();
    if (dontCheckWebRequestBodyTextResult || body == "1" || body.starts_with("true")) return std::nullopt;
    return body;
}

}  // namespace client
