/*
 * Builds a web request on the main thread and reports its outcome there, while the transfer runs
 * on the web thread. Both sides share one `WebTransfer`: the setters fill it without a lock, so
 * they have to run before `Send` hands it over. From then on, the getters for results look at
 * `done` first and give a neutral value until it is set; only the two byte counters are read while
 * the transfer runs.
 */
#include "engine/web/WebRequest.h"

#include "engine/core/Errors.h"
#include "engine/core/MainThread.h"
#include "engine/text/Text.h"
#include "engine/web/WebTransfer.h"

namespace engine {

WebRequest::WebRequest(std::string method, std::string address, std::string body)
    : transfer_(std::make_shared<WebTransfer>()) {
    transfer_->method = std::move(method);
    transfer_->address = std::move(address);
    transfer_->body = std::move(body);
}

WebRequest WebRequest::Get(std::string address) {
    return {"GET", std::move(address), {}};
}

WebRequest WebRequest::Post(std::string address, std::string body) {
    return {"POST", std::move(address), std::move(body)};
}

WebRequest WebRequest::Put(std::string address, std::string body) {
    return {"PUT", std::move(address), std::move(body)};
}

// Joins the fields as name=value pairs: {"a", "1"} and {"b", "2"} give "a=1&b=2". The body is
// empty only before the first field, as each field adds at least "=".
WebRequest WebRequest::PostForm(std::string address, const Fields& fields) {
    std::string body;
    for (auto& [name, value] : fields) body += (body.empty() ? "" : "&") + EscapeUrl(name) + "=" + EscapeUrl(value);
    return Post(std::move(address), std::move(body));
}

WebRequest WebRequest::PostParts(std::string address, std::vector<Part> parts) {
    WebRequest request = Post(std::move(address), {});
    request.transfer_->parts = std::move(parts);
    return request;
}

// After the swap, `other` holds the request that was here before, so that one is aborted when
// `other` is destroyed, not by the assignment itself.
WebRequest& WebRequest::operator=(WebRequest&& other) noexcept {
    std::swap(transfer_, other.transfer_);
    return *this;
}

// There is nothing to abort if the transfer was moved away, never sent or is done. Otherwise
// taking the lock waits for a write in progress, and waking the web thread spares a wait of up to
// a second in its poll.
WebRequest::~WebRequest() {
    if (!transfer_ || !transfer_->sent || transfer_->done) return;
    {
        std::scoped_lock guard(transfer_->writing);
        transfer_->released = true;
    }
    WebThread::Wake();
}

void WebRequest::SetHeader(std::string name, std::string value) {
    transfer_->headers.emplace_back(std::move(name), std::move(value));
}

void WebRequest::SetTimeout(double seconds) {
    transfer_->timeout = seconds;
}
void WebRequest::SetStallTimeout(int seconds) {
    transfer_->stallTimeout = seconds;
}

// Reads `trustsPlainHttp` now; changing it later doesn't affect this request.
void WebRequest::DemandHttps() {
    transfer_->demandsHttps = !trustsPlainHttp;
}

void WebRequest::SetSizeLimit(int64_t bytes) {
    transfer_->sizeLimit = bytes;
}

void WebRequest::SaveTo(std::filesystem::path file, FileMode mode) {
    transfer_->file = std::move(file);
    transfer_->fileMode = mode;
}

void WebRequest::Send() {
    AssertMainThread();
    if (transfer_->sent)
        throw InvalidOperation(fmt::format("web request sent twice: {}", WithoutQuery(transfer_->address)));
    transfer_->sent = true;
    WebThread::Start(transfer_);
}

bool WebRequest::isDone() const {
    return transfer_->done;
}

// `expected` is read once, because the web thread may change it between the check and the
// division. 25 of 100 bytes give 0.25; more bytes than expected still give 1, as does a success of
// unknown size.
float WebRequest::progress() const {
    int64_t expected = transfer_->expected;
    if (isDone() && transfer_->result == WebResult::Success) return 1;
    return expected > 0 ? std::min(1.f, float(double(transfer_->downloaded) / double(expected))) : 0;
}

int64_t WebRequest::downloadedBytes() const {
    return transfer_->downloaded;
}
WebResult WebRequest::result() const {
    return isDone() ? transfer_->result : WebResult::InProgress;
}
int WebRequest::status() const {
    return isDone() ? transfer_->status : 0;
}
bool WebRequest::hasStalled() const {
    return isDone() && transfer_->hasStalled;
}
const std::string& WebRequest::address() const {
    return transfer_->address;
}

const std::optional<std::string>& WebRequest::error() const {
    static const std::optional<std::string> none;
    return isDone() ? transfer_->error : none;
}

const std::string& WebRequest::content() const {
    static const std::string none;
    return isDone() ? transfer_->content : none;
}

// Moves the content out, so call it once and don't rely on `content` afterwards.
std::string WebRequest::TakeContent() {
    return isDone() ? std::move(transfer_->content) : std::string();
}

}  // namespace engine
