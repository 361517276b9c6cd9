// General web requests of the client, identified by ids.
//
//     int id = WWWRequest::Instance()->HttpGetRequest(address, [](auto& text, auto& error) {
//         if (error.empty()) Show(text);
//     });
//     WWWRequest::Instance()->CancelHttpRequest(id);    // its callback is never called
//
// Without cancellation, each request leads to exactly one callback. Failed requests aren't retried.
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/web/WebRequest.h"

namespace client {

class WWWRequest : public SharedSingletonBehaviour<WWWRequest> {
public:
    using TextCallback = std::function<void(const std::string& text, const std::string& error)>;
    using Fields = WebRequest::Fields;

    static inline bool enableLog = false;
    // Responses for scripts are far shorter than this number of bytes; a longer response counts as an error.
    static constexpr int64_t longestAnswer = 4 << 20;

    int HttpPostRequest(const std::string& url, const Fields& form, TextCallback callback);
    int HttpPostJsonRequest(const std::string& url, const Fields& form, const Fields& headers, TextCallback callback);
    int HttpPostJsonRequest(const std::string& url, const std::string& body, const Fields& headers,
                            TextCallback callback);
    int HttpGetRequest(const std::string& url, TextCallback callback);
    // Sends a request whose response decides from where code is downloaded, so plain http is refused. Posts `form` if
    // it is set.
    int HttpsRequest(const std::string& url, const std::optional<Fields>& form, TextCallback callback);
    // Sends a request without a time limit, and passes on the response body even if the request failed.
    int WWWGet(const std::string& url, TextCallback callback);

    void CancelHttpRequest(int id);
    void CancelAllHttpRequest();

    BOOST_DESCRIBE_CLASS(WWWRequest, (Component), (), (), ())

private:
    enum class Kind { Post, Get, Plain };
    int Launch(Kind kind, WebRequest request, const Fields& headers, TextCallback callback);
    Sequence Run(int id, Kind kind, WebRequest request, TextCallback callback);

    std::unordered_map<int, SequenceHandle> m_RequestCoroutine;
    int m_guid = 0;
};

// Sends a form and ignores the response.
class WWWRequest_BISystem : public SharedSingletonBehaviour<WWWRequest_BISystem> {
public:
    void HttpPostRequest(const std::string& url, const WWWRequest::Fields& form);

    BOOST_DESCRIBE_CLASS(WWWRequest_BISystem, (Component), (), (), ())
};

}  // namespace client
