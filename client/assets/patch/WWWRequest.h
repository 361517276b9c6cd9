// The client's general web requests, by number.
//
//     int id = WWWRequest::Instance()->HttpGetRequest(address, [](auto& text, auto& error) {
//         if (error.empty()) Show(text);
//     });
//     WWWRequest::Instance()->CancelHttpRequest(id);    // its callback is never called
//
// Otherwise every request ends in exactly one call. Nothing is tried again.
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/web/WebRequest.h"

namespace client {

class WWWRequest : public SharedSingletonBehaviour<WWWRequest> {
public:
    using TextCallback = std::function<void(const std::string& text, const std::string& error)>;
    using Fields = WebRequest::Fields;

    static inline bool enableLog = false;
    // Information and lists for scripts are far shorter. What sends more has failed.
    static constexpr int64_t longestAnswer = 4 << 20;

    int HttpPostRequest(const std::string& url, const Fields& form, TextCallback callback);
    int HttpPostJsonRequest(const std::string& url, const Fields& form, const Fields& headers, TextCallback callback);
    int HttpPostJsonRequest(const std::string& url, const std::string& body, const Fields& headers,
                            TextCallback callback);
    int HttpGetRequest(const std::string& url, TextCallback callback);
    // For what tells where code lies: not over plain http. With a form it is posted.
    int HttpsRequest(const std::string& url, const std::optional<Fields>& form, TextCallback callback);
    // Without a time limit; hands over the body of a failure too.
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

// Sends a form and forgets it.
class WWWRequest_BISystem : public SharedSingletonBehaviour<WWWRequest_BISystem> {
public:
    void HttpPostRequest(const std::string& url, const WWWRequest::Fields& form);

    BOOST_DESCRIBE_CLASS(WWWRequest_BISystem, (Component), (), (), ())
};

}  // namespace client
