#include "engine/files/Base64.h"

#include <openssl/evp.h>

#include "engine/core/Errors.h"

namespace engine {

std::string ToBase64(ByteView bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // the library ends it with a zero
    text.resize(size_t(EVP_EncodeBlock(reinterpret_cast<uint8_t*>(text.data()), bytes.data(), int(bytes.size()))));
    return text;
}

Bytes FromBase64(std::string_view text) {
    Bytes bytes(text.size() / 4 * 3);
    int size = text.size() % 4 == 0
                   ? EVP_DecodeBlock(bytes.data(), reinterpret_cast<const uint8_t*>(text.data()), int(text.size()))
                   : -1;
    if (size < 0) throw FormatError("a text that is no Base64");
    const size_t filling = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    bytes.resize(size_t(size) - filling);
    return bytes;
}

}  // namespace engine
