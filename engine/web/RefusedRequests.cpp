// Refuses requests before they are sent: invalid addresses, code over plain http (which others in the same network
// could replace), and headers that would smuggle in further headers.
#include <arpa/inet.h>

#include "engine/text/Text.h"
#include "engine/web/WebDownload.h"

namespace engine {

// Returns whether the address leads to this machine. The host is parsed by curl, exactly as for the connection itself:
// "http://127.0.0.1@example" leads to "example".
static bool LeadsToThisMachine(const std::string& escapedAddress) {
    CURLU* parsed = curl_url();
    char* host = nullptr;
    if (curl_url_set(parsed, CURLUPART_URL, escapedAddress.c_str(), 0) == CURLUE_OK)
        curl_url_get(parsed, CURLUPART_HOST, &host, 0);
    const std::string name = host ? host : "";
    curl_free(host);
    curl_url_cleanup(parsed);
    in_addr number;
    const bool isOwnNumber = inet_pton(AF_INET, name.c_str(), &number) == 1 && ntohl(number.s_addr) >> 24 == 127;
    return isOwnNumber || name == "[::1]" || EqualsIgnoreCase(name, "localhost");
}

std::string WebDownload::ReasonToRefuse(const WebTransfer& request) {
    for (const auto& [name, value] : request.headers)
        if ((name + value).find_first_of(std::string_view("\r\n\0", 3)) != std::string::npos)
            return fmt::format("header \"{}\" is more than one line", name.substr(0, name.find_first_of("\r\n")));
    const std::string& address = request.address;
    if (StartsWith(address, "https://")) return {};
    if (StartsWith(address, "http://")) {
        if (!request.demandsHttps || LeadsToThisMachine(Escaped(address))) return {};
        return fmt::format("{} would download code over plain http, where an attacker could replace it",
                           WithoutQuery(address));
    }
    // These cases are checked here, because curl would guess a missing scheme and read a folder as an empty file.
    if (!StartsWith(address, "file://"))
        return fmt::format("address \"{}\" begins with none of http://, https://, file://", WithoutQuery(address));
    std::error_code error;
    auto kind = std::filesystem::status(address.substr(7), error).type();
    if (kind == std::filesystem::file_type::not_found) return "no file " + address.substr(7);
    if (kind == std::filesystem::file_type::directory) return address.substr(7) + " is a folder";
    return {};
}

}  // namespace engine
