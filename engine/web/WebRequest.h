// One web request. The object belongs to the main thread, the work to the web thread; what came back is here from the
// head of the frame in which `isDone` turns true.
//
//     WebRequest request = WebRequest::Get("https://content.example/12/ui/login.ab");
//     request.SaveTo(path);
//     request.Send();
//     co_await request;
//     if (request.result() != WebResult::Success) LogError("{}", request.error().value());
//
// Addresses begin with "http://", "https://" or "file://"; what follows "file://" is a plain path, not escaped.
// Destroying a request aborts it: its file is closed and gets nothing more.
#pragma once

#include "engine/Common.h"

namespace engine {

enum class WebResult { InProgress, Success, ConnectionError, ProtocolError, DataProcessingError };
BOOST_DESCRIBE_ENUM(WebResult, InProgress, Success, ConnectionError, ProtocolError, DataProcessingError)

// An address as logs and error texts may show it: what follows it carries accounts and passwords.
inline std::string_view WithoutQuery(std::string_view address) {
    return address.substr(0, address.find_first_of("?#"));
}

struct WebTransfer;

class WebRequest {
public:
    using Fields = std::vector<std::pair<std::string, std::string>>;
    struct Part {
        std::string name, content;
        std::string fileName = {}, contentType = {};  // both empty: a plain field
    };
    enum class FileMode { Create, Append };

    static WebRequest Get(std::string address);
    static WebRequest PostForm(std::string address, const Fields& fields);
    // Sent as a url-encoded form unless a "Content-Type" header says otherwise.
    static WebRequest Post(std::string address, std::string body);
    static WebRequest PostParts(std::string address, std::vector<Part> parts);
    static WebRequest Put(std::string address, std::string body);

    WebRequest(WebRequest&&) noexcept = default;
    WebRequest& operator=(WebRequest&& other) noexcept;
    ~WebRequest();

    // Before `Send`:
    void SetHeader(std::string name, std::string value);
    // Seconds for the whole request; 0 for none.
    void SetTimeout(double seconds);
    // Seconds without a single byte, or with hardly any; 0 for none. 60 unless set.
    void SetStallTimeout(int seconds);
    // For what brings code, or tells where code lies: anybody in the same network can replace what comes over plain
    // http. That is taken from this machine alone, unless somebody has answered for the network.
    void DemandHttps();
    static inline bool trustsPlainHttp = false;
    // Bytes that the content, or the file, may grow to; what sends more has failed. 64 MB unless set for what a server
    // sends into memory, else none.
    void SetSizeLimit(int64_t bytes);
    // The body goes to this file, its folder made when missing. A server that answers a "Range" with the whole file has
    // it written anew. The body of an error status always goes to `content`, as far as anybody would read it: 64 KB.
    void SaveTo(std::filesystem::path file, FileMode mode = FileMode::Create);

    void Send();

    bool isDone() const;
    float progress() const;  // 0 to 1, 0 while the size is unknown
    int64_t downloadedBytes() const;

    WebResult result() const;
    int status() const;  // 0 when no server answered, and for files
    const std::optional<std::string>& error() const;
    // Given up since nothing, or hardly anything, came in the time given.
    bool hasStalled() const;
    const std::string& address() const;
    const std::string& content() const;
    std::string TakeContent();

private:
    WebRequest(std::string method, std::string address, std::string body);

    std::shared_ptr<WebTransfer> transfer_;
};

}  // namespace engine
