#include "engine/web/Ftp.h"

#include <curl/curl.h>

#include <fstream>

#include "engine/core/Errors.h"
#include "engine/text/Text.h"

namespace engine {
namespace {

class Transfer {
public:
    Transfer(const Ftp& server, std::string_view path) : address_("ftp://" + server.host + "/" + EscapeUrl(path, "/")) {
        static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
        (void)ready;
        handle_.reset(curl_easy_init());
        Set(CURLOPT_URL, address_.c_str());
        Set(CURLOPT_PROTOCOLS_STR, "ftp");
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_USE_SSL, long(CURLUSESSL_TRY));
        Set(CURLOPT_LOW_SPEED_LIMIT, 1L);
        Set(CURLOPT_LOW_SPEED_TIME, 60L);
        if (server.user.empty()) return;
        Set(CURLOPT_USERNAME, server.user.c_str());
        Set(CURLOPT_PASSWORD, server.password.c_str());
    }

    template <class V>
    void Set(CURLoption option, V value) {
        curl_easy_setopt(handle_.get(), option, value);
    }

    void Receive(std::function<void(ByteView)> use) {
        use_ = std::move(use);
        Set(CURLOPT_WRITEDATA, this);
        Set(
            CURLOPT_WRITEFUNCTION, +[](char* bytes, size_t, size_t count, void* self) -> size_t {
                return static_cast<Transfer*>(self)->Take({reinterpret_cast<const uint8_t*>(bytes), count})
                           ? count
                           : CURL_WRITEFUNC_ERROR;
            });
        Run();
    }

    void Send(std::ifstream& from, int64_t size) {
        Set(CURLOPT_UPLOAD, 1L);
        Set(CURLOPT_INFILESIZE_LARGE, curl_off_t(size));
        Set(CURLOPT_READDATA, &from);
        Set(
            CURLOPT_READFUNCTION, +[](char* room, size_t, size_t count, void* stream) -> size_t {
                std::ifstream& file = *static_cast<std::ifstream*>(stream);
                file.read(room, std::streamsize(count));
                return size_t(file.gcount());
            });
        Run();
    }

private:
    // Exceptions can't pass through curl, which is written in C, so they are rethrown after the transfer.
    bool Take(ByteView bytes) {
        try {
            use_(bytes);
        } catch (...) {
            error_ = std::current_exception();
        }
        return !error_;
    }

    void Run() {
        const CURLcode code = curl_easy_perform(handle_.get());
        if (error_) std::rethrow_exception(error_);
        if (code != CURLE_OK) throw FileError(fmt::format("{}: {}", address_, curl_easy_strerror(code)));
    }

    struct Close {
        void operator()(CURL* handle) const { curl_easy_cleanup(handle); }
    };
    std::string address_;
    std::unique_ptr<CURL, Close> handle_;
    std::function<void(ByteView)> use_;
    std::exception_ptr error_;
};

}  // namespace

void Ftp::Download(std::string_view path, const fs::path& file) const {
    AtomicFile target(file);
    Transfer(*this, path).Receive([&](ByteView bytes) { target.Write(bytes); });
    target.Commit();
}

void Ftp::Upload(const fs::path& file, std::string_view path) const {
    std::ifstream from(file, std::ios::binary);
    if (!from) throw FileNotFound(file.string() + " can't be read");
    Transfer(*this, path).Send(from, int64_t(fs::file_size(file)));
}

std::vector<std::string> Ftp::List(std::string_view folder) const {
    std::string text;
    Transfer transfer(*this, folder.empty() || folder.ends_with('/') ? std::string(folder) : std::string(folder) + "/");
    transfer.Set(CURLOPT_DIRLISTONLY, 1L);
    transfer.Receive([&](ByteView bytes) { text.append(bytes.begin(), bytes.end()); });
    std::vector<std::string> names;
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line); names.push_back(line))
        if (line.ends_with('\r')) line.pop_back();
    return names;
}

}  // namespace engine
