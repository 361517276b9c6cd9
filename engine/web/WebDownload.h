// One running transfer: the curl handle, and the file that its body is written to. Lives on the web thread; used only
// inside engine/web.
#pragma once

#include <curl/curl.h>

#include "engine/web/WebTransfer.h"

namespace engine {

class WebDownload {
public:
    explicit WebDownload(std::shared_ptr<WebTransfer> shared) : shared_(std::move(shared)) {}
    ~WebDownload();
    CURL* handle() const { return handle_; }
    bool released() const { return shared_->released; }

    // Prepares the transfer. Returns why the request must not be sent, or "" if it may.
    std::string Configure();
    // Sets the result and hands it over to the main thread.
    void Finish(CURLcode code);
    void Refuse(std::string reason);

private:
    // Returns why the request must not be sent, or "" if it may be sent (RefusedRequests.cpp).
    static std::string ReasonToRefuse(const WebTransfer& request);
    static bool StartsWith(std::string_view text, std::string_view start);
    static std::string Escaped(const std::string& address);
    static void Deliver(std::shared_ptr<WebTransfer> transfer);
    void Fail(WebResult result, std::string text);
    std::string RefusedRedirect() const;
    void SetAddress();
    void SetHeaders();
    void SetBody();
    static size_t OnBody(char* bytes, size_t, size_t count, void* self);
    // Called by curl about once a second, and as bytes arrive. Returns 1 to abort a transfer that was dropped or has
    // stalled.
    static int OnProgress(void* self, curl_off_t expected, curl_off_t received, curl_off_t, curl_off_t sent);
    bool HasStalled(curl_off_t received, curl_off_t sent);
    bool Write(const char* bytes, size_t count);
    bool ReadErrorText(std::string_view more);
    bool Fits(size_t count, int64_t limit);
    bool OpenFile(std::string_view begin);  // `begin`: the first bytes of the body
    bool IsWholeFileInsteadOfRange() const;
    // Returns whether the response may replace the part of the file that was received earlier. A web page, such as a
    // hotel's login page, and an empty response may not, unless the part is no better.
    bool MayReplacePart(std::string_view begin);
    // Cuts the file off where the range that the server sends begins: some servers always send the whole file. Returns
    // false if the range would leave a gap.
    bool ContinuesFile();
    // Removes the part that was received earlier, so that the next request for the file starts from the beginning.
    void EmptyFile();
    void FailFile();
    bool CloseFile();

    std::shared_ptr<WebTransfer> shared_;
    CURL* handle_ = curl_easy_init();
    curl_slist* headers_ = nullptr;
    curl_mime* parts_ = nullptr;
    char errorText_[CURL_ERROR_SIZE] = "";
    // A number of transferred bytes and when it was reached. `lastMove_`: the latest transfer of data; `measured_`: the
    // start of the speed measurement.
    struct Mark {
        curl_off_t bytes = 0;
        std::chrono::steady_clock::time_point time = std::chrono::steady_clock::now();
    } lastMove_, measured_;
    FILE* file_ = nullptr;
    int64_t size_ = 0;  // bytes in the content or the file so far
    std::optional<std::string> fileError_, stalled_;
    bool isFile_ = false, askedForRange_ = false;
};

}  // namespace engine
