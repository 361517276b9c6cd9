// A request as the main thread and the web thread share it. Nothing outside engine/web needs this.
#pragma once

#include "engine/web/WebRequest.h"

namespace engine {

struct WebTransfer {
    // Set by the main thread before sending, then only read.
    std::string method, address, body;
    std::vector<WebRequest::Part> parts;
    std::vector<std::pair<std::string, std::string>> headers;
    std::filesystem::path file;
    WebRequest::FileMode fileMode = WebRequest::FileMode::Create;
    double timeout = 0;
    int stallTimeout = 60;
    // Bytes that may come. 0: the usual limit for what a server sends into memory, none for files.
    int64_t sizeLimit = 0;
    static constexpr int64_t usualSizeLimit = 64 << 20;
    static constexpr size_t longestErrorText = 64 << 10;
    bool demandsHttps = false;
    bool sent = false;

    std::atomic<int64_t> downloaded = 0, expected = 0;

    // Held while the web thread writes the file: after `released` is set under it, not one byte follows.
    std::mutex writing;
    std::atomic<bool> released = false;

    // The web thread fills these; the main thread reads them once `done`, which it sets itself.
    WebResult result = WebResult::InProgress;
    int status = 0;
    bool hasStalled = false;
    std::optional<std::string> error;
    std::string content;
    bool done = false;
};

// The one thread that runs all web requests. Started by the first request, joined when the process ends.
namespace WebThread {
void Start(std::shared_ptr<WebTransfer> transfer);
void Wake();
}  // namespace WebThread

}  // namespace engine
