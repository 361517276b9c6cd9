// Transfers files between the device and a developer's web server.
#include "client/debug/console/BriskDebugTCP.h"
#include "client/debug/console/DebugFiles.h"
#include "client/files/DataLoader.h"
#include "client/frame/config/GamePath.h"
#include "engine/files/Checksum.h"
#include "engine/files/Files.h"
#include "engine/web/WebRequest.h"

namespace client {
namespace {

// Returns whether the request succeeded. Logs the error if not.
bool Succeeded(const WebRequest& request) {
    if (request.result() == WebResult::Success) return true;
    LogError("{}", request.error().value_or("the request failed"));
    return false;
}

// Downloads a file into the writable folder. Requires HTTPS, since the file may contain scripts that the game will run.
Sequence Fetch(std::string url, std::string filename) {
    const fs::path file = WritableFile(filename);
    WebRequest request = WebRequest::Get(url);
    request.DemandHttps();
    request.Send();
    co_await request;
    if (!Succeeded(request)) co_return;
    WriteAtomically(file, AsBytes(request.content()));
    LogInfo("httpget {} {}", WithoutQuery(url), filename);
}

// Reads a file from the writable folder if `where` is "sdcard", otherwise from the files installed with the program.
Sequence ReadForSending(std::string where, std::string filename, std::shared_ptr<std::optional<std::string>> content) {
    if (where == "sdcard") {
        const Bytes bytes = ReadFile(WritableFile(filename));
        *content = std::string(AsText(bytes));
        co_return;
    }
    WebRequest request = WebRequest::Get(JoinPath(GamePath::streamingAssetsUrl, JoinInside("", filename).string()));
    request.Send();
    co_await request;
    if (Succeeded(request)) *content = request.TakeContent();
}

Sequence Put(std::string url, std::string where, std::string filename) {
    auto content = std::make_shared<std::optional<std::string>>();
    co_await ReadForSending(where, filename, content);
    if (!*content) co_return;
    const std::string digest = Md5(**content);
    WebRequest request = WebRequest::Put(url, std::move(**content));
    request.SetHeader("uploadedfile", digest + "_" + filename);
    request.Send();
    co_await request;
    if (Succeeded(request)) LogInfo("httpput {} {} {}", WithoutQuery(url), where, filename);
}

Sequence Post(std::string url, std::string where, std::string filename) {
    auto content = std::make_shared<std::optional<std::string>>();
    co_await ReadForSending(where, filename, content);
    if (!*content) co_return;
    const std::string digest = Md5(**content);
    WebRequest request =
        WebRequest::PostParts(url, {{.name = "file", .content = std::move(**content), .fileName = filename},
                                    {.name = "fileName", .content = digest + "_" + filename}});
    request.Send();
    co_await request;
    Succeeded(request);
    LogInfo("httppost {} {} {}", WithoutQuery(url), where, filename);
}

// Downloads the list "inject.txt" from the server, then the files in the list, each to the same path as on the server.
Sequence FetchInjected(std::string url) {
    LogInfo("Inject {} begin", WithoutQuery(url));
    co_await Fetch(url + "/inject.txt", "inject.txt");
    if (!fs::exists(WritableFile("inject.txt"))) {
        LogInfo("Inject {} error", WithoutQuery(url));
        co_return;
    }
    const auto table = DataLoader::InitInjection();
    for (const auto& [name, path] : table) {
        const std::string inside = fs::path(path).lexically_relative(GamePath::writablePath).generic_string();
        co_await Fetch(url + "/" + inside, inside);
    }
    LogInfo("Inject {} end", WithoutQuery(url));
}

Sequence FetchOneInjected(std::string url, std::string filename) {
    LogInfo("Inject {} begin", WithoutQuery(url));
    co_await Fetch(url + "/" + filename, filename);
    WriteAtomically(WritableFile("inject.txt"), std::string_view(filename));
    LogInfo("Inject {} end", WithoutQuery(url));
}

}  // namespace

void BriskDebugTCP::HttpGet(const std::string& url, const std::string& filename) {
    StartSequence(Fetch(url, filename));
}
void BriskDebugTCP::HttpPut(const std::string& url, const std::string& where, const std::string& filename) {
    StartSequence(Put(url, where, filename));
}
void BriskDebugTCP::HttpPost(const std::string& url, const std::string& where, const std::string& filename) {
    StartSequence(Post(url, where, filename));
}
void BriskDebugTCP::Inject(const std::string& url) {
    StartSequence(FetchInjected(url));
}
void BriskDebugTCP::Inject_One(const std::string& url, const std::string& filename) {
    StartSequence(FetchOneInjected(url, filename));
}

void BriskDebugTCP::PingResult(const std::string& address, const std::string& result, float time) {
    LogInfo("address = {} result = {} time = {}", address, result, time);
}

}  // namespace client
