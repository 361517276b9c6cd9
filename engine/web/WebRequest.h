// One web request. The object belongs to the main thread, while the web thread does the work. The results are available
// from the start of the frame in which `isDone` becomes true.
//
//     WebRequest request = WebRequest::Get("https://content.example/12/ui/login.ab");
//     request.SaveTo(path);
//     request.Send();
//     co_await request;
//     if (request.result() != WebResult::Success) LogError("{}", request.error().value());
//
// Addresses begin with "http://", "https://" or "file://"; what follows "file://" is a plain path, not escaped.
// Destroying a request aborts it: its file is closed and not written any more.
#pragma once

#include "engine/Common.h"

namespace engine {

enum class WebResult { InProgress, Success, ConnectionError, ProtocolError, DataProcessingError };
BOOST_DESCRIBE_ENUM(WebResult, InProgress, Success, ConnectionError, ProtocolError, DataProcessingError)

// Returns an address as it may appear in logs and error texts: without the query, which may contain accounts and
// passwords.
inline std::string_view WithoutQuery(std::string_view address) {
    return address.substr(0, address.find_first_of("?#"));
}

struct WebTransfer;

class WebRequest {
public:
    using Fields = std::vector<std::pair<std::string, std::string>>;
    struct Part {
        std::string name, content;
        std::string fileName = {}, contentType = {};  // both empty: a plain form field, not a file
    };
    enum class FileMode { Create, Append };

    static WebRequest Get(std::string address);
    static WebRequest PostForm(std::string address, const Fields& fields);
    // Returns a request that sends the body, as a url-encoded form unless a "Content-Type" header says otherwise.
    static WebRequest Post(std::string address, std::string body);
    static WebRequest PostParts(std::string address, std::vector<Part> parts);
    static WebRequest Put(std::string address, std::string body);

    WebRequest(WebRequest&&) noexcept = default;
    WebRequest& operator=(WebRequest&& other) noexcept;
    ~WebRequest();

    // To be called before `Send`:
    void SetHeader(std::string name, std::string value);
    // Limits the time of the whole request, in seconds; 0 for no limit.
    void SetTimeout(double seconds);
    // Aborts the request after this time without data, or with hardly any; 0 for no limit. 60 seconds by default.
    void SetStallTimeout(int seconds);
    // Refuses plain http, except for servers on this machine. Meant for requests that fetch code or the address of
    // code, because anybody in the same network could replace the response. `trustsPlainHttp` allows plain http again,
    // for trusted networks.
    void DemandHttps();
    static inline bool trustsPlainHttp = false;
    // Limits the bytes of the content or file; a response that sends more fails. By default 64 MB for content that a
    // server sends into memory, and no limit for files.
    void SetSizeLimit(int64_t bytes);
    // Writes the body to this file, and creates its folder if it is missing. If a server responds to a "Range" with the
    // whole file, the file is written anew; if it responds with a web page, such as a hotel's login page, the request
    // fails and the file stays; if it can't send the range (416), or sends more than the size limit, the request fails and
    // the file is emptied. The body of an error response always goes to `content`, limited to 64 KB.
    void SaveTo(std::filesystem::path file, FileMode mode = FileMode::Create);

    void Send();

    bool isDone() const;
    float progress() const;  // 0 to 1; 0 while the size is unknown
    int64_t downloadedBytes() const;

    WebResult result() const;
    int status() const;  // the HTTP status; 0 if no server responded, and for files
    const std::optional<std::string>& error() const;
    // True if the request was aborted because no data, or hardly any, had come in time.
    bool hasStalled() const;
    const std::string& address() const;
    const std::string& content() const;
    std::string TakeContent();

private:
    WebRequest(std::string method, std::string address, std::string body);

    std::shared_ptr<WebTransfer> transfer_;
};

}  // namespace engine
