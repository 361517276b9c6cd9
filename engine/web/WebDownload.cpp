#include "engine/web/WebDownload.h"

#include <cstdio>
#include <fstream>

#include "engine/core/MainThread.h"
#include "engine/text/Text.h"

namespace engine {

// In bytes per second. A slower transfer counts as stalled, so that the player doesn't have to wait for ever.
constexpr int leastSpeed = 250;
// HTTP statuses: the caller's copy is still up to date; the server can't send the rest of a file
constexpr long notModified = 304, rangeNotSatisfiable = 416;

bool WebDownload::StartsWith(std::string_view text, std::string_view start) {
    return EqualsIgnoreCase(text.substr(0, start.size()), start);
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
    const bool isEmpty = status < 400 && status != notModified;
    if (code == CURLE_OK && isEmpty && !shared_->file.empty() && !file_) Write("", 0);
    if (!CloseFile()) FailFile();
    const bool isTooLong = shared_->sizeLimit > 0 && size_ > shared_->sizeLimit;
    if (status == rangeNotSatisfiable || isTooLong) EmptyFile();
    shared_->hasStalled = stalled_ || code == CURLE_OPERATION_TIMEDOUT;

    if (fileError_)
        Fail(WebResult::DataProcessingError, *fileError_);
    else if (stalled_)
        Fail(WebResult::ConnectionError, *stalled_);
    // Reading stops when the text of an error response reaches its limit. Curl reports that as a write error.
    else if (status >= 400 && (code == CURLE_OK || code == CURLE_WRITE_ERROR))
        Fail(WebResult::ProtocolError, fmt::format("HTTP status {}", status));
    else if (code == CURLE_UNSUPPORTED_PROTOCOL)
        Fail(WebResult::ConnectionError, RefusedRedirect());
    else if (code != CURLE_OK)
        Fail(WebResult::ConnectionError, *errorText_ ? errorText_ : curl_easy_strerror(code));
    else
        shared_->result = WebResult::Success;
    Deliver(shared_);
}

// Curl's own text would sound as if the program had been built without support for the protocol.
std::string WebDownload::RefusedRedirect() const {
    const char* target = nullptr;
    curl_easy_getinfo(handle_, CURLINFO_EFFECTIVE_URL, &target);
    return fmt::format("the server redirects to {}, which isn't https", WithoutQuery(target ? target : "?"));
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

std::string WebDownload::Configure() {
    WebTransfer& request = *shared_;
    if (std::string reason = ReasonToRefuse(request); !reason.empty()) return reason;
    curl_easy_setopt(handle_, CURLOPT_PRIVATE, this);
    curl_easy_setopt(handle_, CURLOPT_ERRORBUFFER, errorText_);
    curl_easy_setopt(handle_, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle_, CURLOPT_PROTOCOLS_STR, "http,https,file");
    const bool staysWithHttps = request.demandsHttps || StartsWith(request.address, "https://");
    curl_easy_setopt(handle_, CURLOPT_REDIR_PROTOCOLS_STR, staysWithHttps ? "https" : "http,https");
    curl_easy_setopt(handle_, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(handle_, CURLOPT_MAXREDIRS, 16L);
    curl_easy_setopt(handle_, CURLOPT_TIMEOUT_MS, long(request.timeout * 1000));
    curl_easy_setopt(handle_, CURLOPT_BUFFERSIZE, 256 * 1024L);
    // A connection that has been idle for longer, in seconds, may be dead, for example because the device has slept.
    curl_easy_setopt(handle_, CURLOPT_MAXAGE_CONN, 10L);
    curl_easy_setopt(handle_, CURLOPT_WRITEFUNCTION, &OnBody);
    curl_easy_setopt(handle_, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(handle_, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(handle_, CURLOPT_XFERINFOFUNCTION, &OnProgress);
    curl_easy_setopt(handle_, CURLOPT_XFERINFODATA, this);
    SetAddress();
    SetHeaders();
    SetBody();
    return {};
}

// Returns the address with special characters escaped. A file path may contain any character, so all of it is escaped.
// A web address is escaped already, except for stray characters.
std::string WebDownload::Escaped(const std::string& address) {
    if (!StartsWith(address, "file://")) return EscapeUrl(address, ":/?#[]@!$&'()*+,;=%");
    return "file://" + EscapeUrl(std::filesystem::absolute(address.substr(7)).string(), "/");
}

void WebDownload::SetAddress() {
    isFile_ = StartsWith(shared_->address, "file://");
    curl_easy_setopt(handle_, CURLOPT_URL, Escaped(shared_->address).c_str());
    // With `demandsHttps`, plain http may only lead to this machine, so the request must not go through a proxy.
    if (shared_->demandsHttps && StartsWith(shared_->address, "http://")) curl_easy_setopt(handle_, CURLOPT_PROXY, "");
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
    if (request.method == "POST") return;
    curl_easy_setopt(handle_, CURLOPT_CUSTOMREQUEST, request.method.c_str());
    // otherwise a redirect would drop the body
    curl_easy_setopt(handle_, CURLOPT_POSTREDIR, long(CURL_REDIR_POST_ALL));
}

size_t WebDownload::OnBody(char* bytes, size_t, size_t count, void* self) {
    return static_cast<WebDownload*>(self)->Write(bytes, count) ? count : CURL_WRITEFUNC_ERROR;
}

int WebDownload::OnProgress(void* self, curl_off_t expected, curl_off_t received, curl_off_t, curl_off_t sent) {
    WebDownload& download = *static_cast<WebDownload*>(self);
    download.shared_->expected = expected;
    download.shared_->downloaded = received;
    return download.shared_->released || download.HasStalled(received, sent);
}

bool WebDownload::HasStalled(curl_off_t received, curl_off_t sent) {
    const int limit = shared_->stallTimeout;
    if (limit <= 0) return false;
    const Mark now;
    auto isOver = [&](const Mark& mark) { return now.time - mark.time >= std::chrono::seconds(limit); };

    if (lastMove_.bytes != received + sent) lastMove_ = {received + sent, now.time};
    if (isOver(lastMove_)) stalled_ = fmt::format("nothing received for {} s", limit);

    // A server may take a while to respond, so its speed is measured from the first byte of the response.
    if (measured_.bytes == 0) measured_ = {received, now.time};
    const curl_off_t came = received - measured_.bytes;
    if (!stalled_ && measured_.bytes > 0 && isOver(measured_)) {
        if (came < leastSpeed * limit) stalled_ = fmt::format("only {} bytes received in {} s", came, limit);
        measured_ = {received, now.time};
    }
    return stalled_.has_value();
}

bool WebDownload::Write(const char* bytes, size_t count) {
    std::scoped_lock guard(shared_->writing);
    if (shared_->released) return false;
    long status = 0;
    curl_easy_getinfo(handle_, CURLINFO_RESPONSE_CODE, &status);
    if (status >= 400) return ReadErrorText({bytes, count});
    if (shared_->file.empty()) {
        const bool hasOwnLimit = shared_->sizeLimit > 0 || isFile_;
        if (!Fits(count, hasOwnLimit ? shared_->sizeLimit : WebTransfer::usualSizeLimit)) return false;
        shared_->content.append(bytes, count);
        return true;
    }
    if ((!file_ && !OpenFile({bytes, count})) || !Fits(count, shared_->sizeLimit)) return false;
    if (std::fwrite(bytes, 1, count, file_) != count) FailFile();
    return !fileError_;
}

// Appends to the text of an error response. Returns false once the text has reached its limit.
bool WebDownload::ReadErrorText(std::string_view more) {
    std::string& text = shared_->content;
    text += more.substr(0, WebTransfer::longestErrorText - text.size());
    return text.size() < WebTransfer::longestErrorText;
}

// Counts received bytes. Returns false if there are more than `limit` (0: no limit), so that no server can fill memory
// or disk.
bool WebDownload::Fits(size_t count, int64_t limit) {
    size_ += int64_t(count);
    if (limit == 0 || size_ <= limit) return true;
    fileError_ = fmt::format("{} sends more than {} bytes", WithoutQuery(shared_->address), limit);
    return false;
}

bool WebDownload::OpenFile(std::string_view begin) {
    const std::filesystem::path& path = shared_->file;
    std::error_code ignored;
    if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path(), ignored);
    bool append = shared_->fileMode == WebRequest::FileMode::Append;
    if (append && IsWholeFileInsteadOfRange()) {
        if (!MayReplacePart(begin)) return false;
        append = false;
    }
    if (append && !ContinuesFile()) return false;
    const auto length = append ? std::filesystem::file_size(path, ignored) : 0;
    size_ = ignored ? 0 : int64_t(length);
    file_ = std::fopen(path.c_str(), append ? "ab" : "wb");
    if (!file_)
        FailFile();
    else
        std::setvbuf(file_, nullptr, _IONBF, 0);  // unbuffered: nothing is left to write when the request is dropped
    return file_;
}

bool WebDownload::IsWholeFileInsteadOfRange() const {
    long status = 0;
    curl_easy_getinfo(handle_, CURLINFO_RESPONSE_CODE, &status);
    return askedForRange_ && !isFile_ && status != 206;
}

bool WebDownload::MayReplacePart(std::string_view begin) {
    const auto isFile = [](std::string_view text) {
        const size_t first = text.find_first_not_of("\xEF\xBB\xBF \t\r\n");  // after blanks and a byte order mark
        return first != text.npos && text[first] != '<';
    };
    char known[16] = {};
    std::ifstream part(shared_->file, std::ios::binary);
    part.read(known, sizeof known);
    if (isFile(begin) || !isFile({known, size_t(part.gcount())})) return true;
    fileError_ = fmt::format("the server sent a web page or nothing instead of the rest of {}", shared_->file.string());
    return false;
}

bool WebDownload::ContinuesFile() {
    curl_header* header = nullptr;
    unsigned long long start = 0;
    if (isFile_ || !askedForRange_ ||
        curl_easy_header(handle_, "Content-Range", 0, CURLH_HEADER, -1, &header) != CURLHE_OK ||
        std::sscanf(header->value, "bytes %llu-", &start) != 1)
        return true;
    std::error_code missing;
    const auto size = std::filesystem::file_size(shared_->file, missing);
    if (start > (missing ? 0 : size)) {
        fileError_ = fmt::format("server sent range \"{}\" for {}, which ends at {}", header->value,
                                 shared_->file.string(), missing ? 0 : size);
        return false;
    }
    if (!missing) std::filesystem::resize_file(shared_->file, start, missing);
    return true;
}

void WebDownload::EmptyFile() {
    std::scoped_lock guard(shared_->writing);
    std::error_code missing;
    if (!shared_->released && shared_->fileMode == WebRequest::FileMode::Append)
        std::filesystem::resize_file(shared_->file, 0, missing);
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
