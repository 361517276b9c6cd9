#include "engine/web/WebDownload.h"

#include <cstdio>

#include "engine/core/MainThread.h"
#include "engine/text/Text.h"

namespace engine {

static bool StartsWith(std::string_view text, std::string_view start) {
    return EqualsIgnoreCase(text.substr(0, start.size()), start);
}

// Curl would guess a scheme, and read a folder as an empty file.
std::string WebDownload::ReasonToRefuse(const std::string& address) {
    if (StartsWith(address, "http://") || StartsWith(address, "https://")) return {};
    if (!StartsWith(address, "file://"))
        return fmt::format("address \"{}\" begins with none of http://, https://, file://", address);
    std::error_code error;
    auto kind = std::filesystem::status(address.substr(7), error).type();
    if (kind == std::filesystem::file_type::not_found) return "no file " + address.substr(7);
    if (kind == std::filesystem::file_type::directory) return address.substr(7) + " is a folder";
    return {};
}

WebDownload::~WebDownload() {
    CloseFile();
    curl_easy_cleanup(handle_);
    curl_mime_free(parts_);
    curl_slist_free_all(headers_);
}

void WebDownload::Finish(CURLcode code) {
    long status = 0;
    curl_easy_getinfo(handle_, CURLINFO_RESPONSE_CODE, &status);
    shared_->status = int(status);
    if (code == CURLE_OK && status < 400 && !shared_->file.empty() && !file_) Write("", 0);  // an empty file
    if (!CloseFile()) FailFile();

    if (fileError_)
        Fail(WebResult::DataProcessingError, *fileError_);
    else if (stalled_)
        Fail(WebResult::ConnectionError, fmt::format("nothing received for {} s", shared_->stallTimeout));
    else if (code != CURLE_OK)
        Fail(WebResult::ConnectionError, *errorText_ ? errorText_ : curl_easy_strerror(code));
    else if (status >= 400)
        Fail(WebResult::ProtocolError, fmt::format("HTTP status {}", status));
    else
        shared_->result = WebResult::Success;
    Deliver(shared_);
}

void WebDownload::Refuse(std::string reason) {
    Fail(WebResult::ConnectionError, std::move(reason));
    Deliver(shared_);
}

void WebDownload::Deliver(std::shared_ptr<WebTransfer> transfer) {
    MainThread::Post([transfer] { transfer->done = true; });
}

void WebDownload::Fail(WebResult result, std::string text) {
    shared_->result = result;
    shared_->error = std::move(text);
}

void WebDownload::Configure() {
    WebTransfer& request = *shared_;
    curl_easy_setopt(handle_, CURLOPT_PRIVATE, this);
    curl_easy_setopt(handle_, CURLOPT_ERRORBUFFER, errorText_);
    curl_easy_setopt(handle_, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle_, CURLOPT_PROTOCOLS_STR, "http,https,file");
    curl_easy_setopt(handle_, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle_, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(handle_, CURLOPT_MAXREDIRS, 16L);
    curl_easy_setopt(handle_, CURLOPT_TIMEOUT_MS, long(request.timeout * 1000));
    curl_easy_setopt(handle_, CURLOPT_BUFFERSIZE, 256 * 1024L);
    curl_easy_setopt(handle_, CURLOPT_WRITEFUNCTION, &OnBody);
    curl_easy_setopt(handle_, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(handle_, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(handle_, CURLOPT_XFERINFOFUNCTION, &OnProgress);
    curl_easy_setopt(handle_, CURLOPT_XFERINFODATA, this);
    SetAddress();
    SetHeaders();
    SetBody();
}

void WebDownload::SetAddress() {
    const std::string& address = shared_->address;
    isFile_ = StartsWith(address, "file://");
    // A path may hold anything, so it is escaped whole; a web address is escaped already but for stray letters.
    std::string escaped = isFile_ ? "file://" + EscapeUrl(std::filesystem::absolute(address.substr(7)).string(), "/")
                                  : EscapeUrl(address, ":/?#[]@!$&'()*+,;=%");
    curl_easy_setopt(handle_, CURLOPT_URL, escaped.c_str());
}

void WebDownload::SetHeaders() {
    for (auto& [name, value] : shared_->headers) {
        if (StartsWith(name, "range")) {
            askedForRange_ = true;
            if (isFile_) curl_easy_setopt(handle_, CURLOPT_RANGE, value.substr(value.find('=') + 1).c_str());
        }
        headers_ = curl_slist_append(headers_, value.empty() ? (name + ";").c_str() : (name + ": " + value).c_str());
    }
    curl_easy_setopt(handle_, CURLOPT_HTTPHEADER, headers_);
}

void WebDownload::SetBody() {
    const WebTransfer& request = *shared_;
    if (request.method == "GET") return;
    if (!request.parts.empty()) {
        parts_ = curl_mime_init(handle_);
        for (auto& part : request.parts) {
            curl_mimepart* to = curl_mime_addpart(parts_);
            curl_mime_name(to, part.name.c_str());
            curl_mime_data(to, part.content.data(), part.content.size());
            if (!part.fileName.empty()) curl_mime_filename(to, part.fileName.c_str());
            if (!part.contentType.empty()) curl_mime_type(to, part.contentType.c_str());
        }
        curl_easy_setopt(handle_, CURLOPT_MIMEPOST, parts_);
        return;
    }
    curl_easy_setopt(handle_, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
    curl_easy_setopt(handle_, CURLOPT_POSTFIELDS, request.body.data());
    if (request.method != "POST") curl_easy_setopt(handle_, CURLOPT_CUSTOMREQUEST, request.method.c_str());
}

size_t WebDownload::OnBody(char* bytes, size_t, size_t count, void* self) {
    return static_cast<WebDownload*>(self)->Write(bytes, count) ? count : CURL_WRITEFUNC_ERROR;
}

int WebDownload::OnProgress(void* self, curl_off_t expected, curl_off_t received, curl_off_t, curl_off_t sent) {
    WebDownload& download = *static_cast<WebDownload*>(self);
    download.shared_->expected = expected;
    download.shared_->downloaded = received;
    return download.shared_->released || download.HasStalled(received + sent);
}

bool WebDownload::HasStalled(curl_off_t moved) {
    auto now = std::chrono::steady_clock::now();
    if (std::exchange(moved_, moved) != moved) lastMove_ = now;
    int limit = shared_->stallTimeout;
    if (limit <= 0 || now - lastMove_ < std::chrono::seconds(limit)) return false;
    return stalled_ = true;
}

bool WebDownload::Write(const char* bytes, size_t count) {
    std::scoped_lock guard(shared_->writing);
    if (shared_->released) return false;
    long status = 0;
    curl_easy_getinfo(handle_, CURLINFO_RESPONSE_CODE, &status);
    if (shared_->file.empty() || status >= 400) {
        const bool isAnswer = status < 400 && (shared_->sizeLimit > 0 || isFile_);
        if (!Fits(count, isAnswer ? shared_->sizeLimit : WebTransfer::usualSizeLimit)) return false;
        shared_->content.append(bytes, count);
        return true;
    }
    if ((!file_ && !OpenFile()) || !Fits(count, shared_->sizeLimit)) return false;
    if (std::fwrite(bytes, 1, count, file_) != count) FailFile();
    return !fileError_;
}

// A server must not fill memory or disk. 0: no limit.
bool WebDownload::Fits(size_t count, int64_t limit) {
    size_ += int64_t(count);
    if (limit == 0 || size_ <= limit) return true;
    fileError_ = fmt::format("{} sends more than {} bytes", shared_->address, limit);
    return false;
}

bool WebDownload::OpenFile() {
    const std::filesystem::path& path = shared_->file;
    std::error_code ignored;
    if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path(), ignored);
    bool append = shared_->fileMode == WebRequest::FileMode::Append && !IsWholeFileInsteadOfRange();
    if (append && !ContinuesFile()) return false;
    const auto length = append ? std::filesystem::file_size(path, ignored) : 0;
    size_ = ignored ? 0 : int64_t(length);
    file_ = std::fopen(path.c_str(), append ? "ab" : "wb");
    if (!file_)
        FailFile();
    else
        std::setvbuf(file_, nullptr, _IONBF, 0);  // nothing left to write when the request is dropped
    return file_;
}

bool WebDownload::IsWholeFileInsteadOfRange() const {
    long status = 0;
    curl_easy_getinfo(handle_, CURLINFO_RESPONSE_CODE, &status);
    return askedForRange_ && !isFile_ && status != 206;
}

bool WebDownload::ContinuesFile() {
    curl_header* header = nullptr;
    if (isFile_ || !askedForRange_ ||
        curl_easy_header(handle_, "Content-Range", 0, CURLH_HEADER, -1, &header) != CURLHE_OK)
        return true;
    std::error_code missing;
    auto size = std::filesystem::file_size(shared_->file, missing);
    unsigned long long start = 0;
    if (std::sscanf(header->value, "bytes %llu-", &start) == 1 && start == (missing ? 0 : size)) return true;
    fileError_ = fmt::format("server sent range \"{}\" for {}, which ends at {}", header->value, shared_->file.string(),
                             missing ? 0 : size);
    return false;
}

void WebDownload::FailFile() {
    if (!fileError_)
        fileError_ = fmt::format("can't write {}: {}", shared_->file.string(), std::generic_category().message(errno));
}

bool WebDownload::CloseFile() {
    FILE* file = std::exchange(file_, nullptr);
    return !file || std::fclose(file) == 0;
}

}  // namespace engine
