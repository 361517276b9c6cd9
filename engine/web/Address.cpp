#include "engine/web/Address.h"

#include <charconv>

namespace engine {

std::string EscapeForAddress(std::string_view text, std::string_view keep) {
    std::string escaped;
    for (unsigned char c : text) {
        bool plain = (c >= '0' && c <= '9') || ((c | 32) >= 'a' && (c | 32) <= 'z') ||
                     std::string_view("-._~").find(char(c)) != std::string_view::npos ||
                     keep.find(char(c)) != std::string_view::npos;
        if (plain)
            escaped += char(c);
        else
            escaped += fmt::format("%{:02X}", c);
    }
    return escaped;
}

std::string UnescapeAddress(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        unsigned char value = 0;
        const char* digits = text.data() + i + 1;
        if (text[i] == '%' && i + 2 < text.size() && std::from_chars(digits, digits + 2, value, 16).ptr == digits + 2) {
            plain += char(value);
            i += 2;
        } else {
            plain += text[i];
        }
    }
    return plain;
}

}  // namespace engine
