#include "client/assets/patch/WWWRequest.h"

#include "client/assets/patch/KilnWebRequestFileDownloader.h"
#include "client/assets/patch/UpdateDefines.h"
#include "engine/core/Log.h"

namespace client {

int WWWRequest::HttpPostRequest(const std::string& url, const Fields& form, TextCallback callback) {
    return HttpPostJsonRequest(url, form, {}, std::move(callback));
}

int WWWRequest::HttpPostJsonRequest(const std::string& url, const Fields& form, const Fields& headers,
                                    TextCallback callback) {
    return Launch(Kind::Post, WebRequest::PostForm(url, form), headers, std::move(callback));
}

int WWWRequest::HttpPostJsonRequest(const std::string& url, const std::string& body, const Fields& headers,
                                    TextCallback callback) {
    return Launch(Kind::Post, WebRequest::Post(url, body), headers, std::move(callback));
}

int WWWRequest::HttpGetRequest(const std::string& url, TextCallback callback) {
    return Launch(Kind::Get, WebRequest::Get(url), {}, std::move(callback));
}

int WWWRequest::HttpsRequest(const std::string& url, const std::optional<Fields>& form, TextCallback callback) {
    WebRequest request = form ? WebRequest::PostForm(url, *form) : WebRequest::Get(url);
    request.DemandHttps();
    return Launch(form ? Kind::Post : Kind::Get, std::move(request), {}, std::move(callback));
}

int WWWRequest::WWWGet(const std::string& url, TextCallback callback) {
    return Launch(Kind::Plain, WebRequest::Get(url), {}, std::move(callback));
}

int WWWRequest::Launch(Kind kind, WebRequest request, const Fields& headers, TextCallback callback) {
    for (auto& [name, value] : headers) request.SetHeader(name, value);
    if (kind != Kind::Plain) request.SetTimeout(UpdateDefines::webRequestTimeout);
    request.SetSizeLimit(longestAnswer);
    request.SetStallTimeout(KilnWebRequestFileDownloader::stallTimeout);
    int id = ++m_guid;
    m_RequestCoroutine[id] = StartSequence(Run(id, kind, std::move(request), std::move(callback)));
    return id;
}

Sequence WWWRequest::Run(int id, Kind kind, WebRequest request, TextCallback callback) {
    const std::string url(WithoutQuery(request.address()));
    const char* what = kind == Kind::Post ? "KilnWebRequest.Post" : kind == Kind::Get ? "KilnWebRequest.Get" : "WWW";
    if (enableLog) LogInfo("{} url={} begin", what, url);
    request.Send();
    co_await request;

    // The caller's error contains the response text, the log entry doesn't.
    std::string error, shownError;
    bool ok = UpdateDefines::IsKilnWebRequestFinishOK(request, url, error, kind != Kind::Plain, false);
    if (!ok) UpdateDefines::IsKilnWebRequestFinishOK(request, url, shownError, false, false);
    if (enableLog) LogInfo("{} url={} error={} end", what, url, shownError);
    if (!ok && kind == Kind::Post) LogError("error is :{}", shownError);

    m_RequestCoroutine.erase(id);
    if (callback) callback(ok || kind == Kind::Plain ? request.TakeContent() : "", error);
}

void WWWRequest::CancelHttpRequest(int id) {
    auto running = m_RequestCoroutine.find(id);
    if (running == m_RequestCoroutine.end()) return;
    running->second.Stop();
    m_RequestCoroutine.erase(id);
}

void WWWRequest::CancelAllHttpRequest() {
    for (auto& [id, sequence] : std::exchange(m_RequestCoroutine, {})) sequence.Stop();
}

void WWWRequest_BISystem::HttpPostRequest(const std::string& url, const WWWRequest::Fields& form) {
    if (WWWRequest* requests = WWWRequest::Instance()) requests->HttpPostRequest(url, form, nullptr);
}

}  // namespace client
