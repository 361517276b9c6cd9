// Sends chosen log messages to a collecting server, one request each. Off until the scripts name the server.
//
//     logger.ResetRequest("https://logs.example/report", false);
//     logger.SetPostFields({"account", "string", "anna", "zone", "int", "12"});
//
// A message is posted as the form field "data", a JSON text; or, as GET, its escaped text ends the address.
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/core/Log.h"

namespace engine {
class Regex;
class WebRequest;
}  // namespace engine

namespace client {

class WebRequestLogger : public SharedSingletonBehaviour<WebRequestLogger> {
public:
    static inline const std::string DEBUG_PREFIX = "$*>";
    static inline bool debugSendLog = false;  // logs its own work
    static inline bool sendLogWithPostRequest = true;
    static inline bool dontCheckWebRequestResult = false;
    static inline bool dontCheckWebRequestBodyTextResult = true;
    // Stands in the stack of every error that a script caused.
    static inline std::string scriptStackMarker = "stack traceback:";

    // What is sent of one type of message.
    struct LogTypeFilter {
        bool enabled = false, sendStackTrace = false, skipLuaInterfaceStackTrace = true;
        std::string enableIfLogStringStartsWith;
        std::shared_ptr<const Regex> disableIfStackTraceRegex;
        bool Lets(const std::string& message, const std::string& stackTrace) const;
    };

    // Filters as JSON objects, in the order of the log types; missing ones stay. Throws FormatError for a bad one.
    void Initialize(const std::vector<std::string>& logTypeFilter, int timeout, int sameLogSendMaxCount,
                    std::function<void(const std::string&)> onErrorCallback = nullptr);
    void SetOptions(float sendInterval, float errorWait, int retryCount);
    // An empty address turns it off.
    void ResetRequest(const std::string& inputBaseURL, bool clearWaitingList);
    // Fields that go with every posted message: name, type, value, name, ... Those of type "string" are put in quotes.
    void SetPostFields(const std::vector<std::string>& kvDict);
    void SetServerTime(int serverTime);  // seconds
    void AppendLog(const std::string& logString, const std::string& stackTrace, LogType type);

    void OnApplicationQuit() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(WebRequestLogger, (Component), (), (), ())

private:
    struct WebRequestLoggerEntry {
        std::string baseUri, logString, stackTrace;
        int timestamp;
    };

    void Listen(bool on);
    bool IsWanted(const std::string& text);
    Sequence ProcessQueue();
    Sequence Send(WebRequestLoggerEntry entry, std::string text);
    WebRequest MakeRequest(const WebRequestLoggerEntry& entry, const std::string& text) const;
    std::string PostData(const std::string& content, int timestamp) const;
    // The error, none for a success.
    static std::optional<std::string> Judge(const WebRequest& request);

    std::string baseUri;
    int webRequestTimeout = 3, sameLogSendMaxCount = 5;
    float m_KilnWebRequestInterval = 0.2f, m_KilnWebRequestErrorInterval = 3;
    int m_RetryCount = 1;  // after the first attempt
    std::deque<WebRequestLoggerEntry> m_WebRequestLoggerEntryQueue;
    std::unordered_map<size_t, int> m_SameLogCount;  // how often it was taken, by the text's hash
    std::array<LogTypeFilter, 5> m_LogTypeFilter{{{.enabled = true}, {.enabled = true}, {}, {}, {.enabled = true}}};
    std::function<void(const std::string&)> onErrorCallback;
    std::map<std::string, std::string> m_FormFields;
    std::string m_PostFieldDataJsonString = "{\n";
    int m_ServerTime = 0;
    float m_ClientUnscaleTime = 0;
    int m_Listener = 0;
    SequenceHandle m_ProcessCoroutine;
};

}  // namespace client
