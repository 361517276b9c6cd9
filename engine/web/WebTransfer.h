// The part of a request that the main thread and the web thread share. Used only inside engine/web.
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
    // The largest allowed size of the content or file, in bytes. 0: `usualSizeLimit` for content that a server sends
    // into memory, no limit for files.
    int64_t sizeLimit = 0;
    static constexpr int64_t usualSizeLimit = 64 << 20;
    static constexpr size_t longestErrorText = 64 << 10;
    bool demandsHttps = false;
    bool sent = false;

    std::atomic<int64_t> downloaded = 0, expected = 0;

    // Held while the web thread writes the file: once `released` is set under this lock, nothing more is written.
    std::mutex writing;
    std::atomic<bool> released = false;

    // The results. Written by the web thread; the main thread reads them only after it has set `done`.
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
