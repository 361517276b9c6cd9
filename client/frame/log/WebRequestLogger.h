// Sends selected log messages to a server, one per request. Disabled until the scripts set the server's address.
//
//     logger.ResetRequest("https://logs.example/report", false);
//     logger.SetPostFields({"account", "string", "anna", "zone", "int", "12"});
//
// A POST request contains the message as JSON in the form field "data". A GET request has it escaped at the end of the
// address.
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
    // for debugging: logs the requests that this class sends, and their results
    static inline bool debugSendLog = false;
    static inline bool sendLogWithPostRequest = true;
    static inline bool dontCheckWebRequestResult = false;
    static inline bool dontCheckWebRequestBodyTextResult = true;
    // Text by which the stack of an error from a script is recognized.
    static inline std::string scriptStackMarker = "stack traceback:";

    // Decides which messages of one log type are sent, and whether their stack is included.
    struct LogTypeFilter {
        bool enabled = false, sendStackTrace = false, skipLuaInterfaceStackTrace = true;
        std::string enableIfLogStringStartsWith;
        std::shared_ptr<const Regex> disableIfStackTraceRegex;
        bool Lets(const std::string& message, const std::string& stackTrace) const;
    };

    // Chooses the messages to send. `logTypeFilter` contains JSON objects in the order of the log types; further types
    // keep their filter. Throws FormatError if one is invalid.
    void Initialize(const std::vector<std::string>& logTypeFilter, int timeout, int sameLogSendMaxCount,
                    std::function<void(const std::string&)> onErrorCallback = nullptr);
    void SetOptions(float sendInterval, float errorWait, int retryCount);
    // Sets the server's address. An empty address disables the logger.
    void ResetRequest(const std::string& inputBaseURL, bool clearWaitingList);
    // Fields that are sent with every message: name, type, value, name, ... Values of the type "string" are quoted.
    void SetPostFields(const std::vector<std::string>& kvDict);
    // Sets the server's present time in seconds, from which the messages get their timestamps.
    void SetServerTime(int serverTime);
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
    // Returns the error, or null if the request succeeded.
    static std::optional<std::string> Judge(const WebRequest& request);

    std::string baseUri;
    int webRequestTimeout = 3, sameLogSendMaxCount = 5;
    float m_KilnWebRequestInterval = 0.2f, m_KilnWebRequestErrorInterval = 3;
    int m_RetryCount = 1;  // number of further attempts after an error
    std::deque<WebRequestLoggerEntry> m_WebRequestLoggerEntryQueue;
    std::unordered_map<size_t, int> m_SameLogCount;  // number of times that a text was sent, by its hash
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
