#include "engine/files/Base64.h"

#include <openssl/evp.h>

#include "engine/core/Errors.h"

namespace engine {

std::string ToBase64(ByteView bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // EVP_EncodeBlock also writes a terminating zero
    text.resize(size_t(EVP_EncodeBlock(reinterpret_cast<uint8_t*>(text.data()), bytes.data(), int(bytes.size()))));
    return text;
}

Bytes FromBase64(std::string_view text) {
    const size_t letters = text.find_last_not_of('=') + 1, filling = text.size() - letters;
    Bytes bytes(text.size() / 4 * 3);
    // EVP_DecodeBlock skips blanks and "-" at both ends and accepts "=" anywhere, so the form is checked here.
    const bool isWhole = text.size() % 4 == 0 && filling <= 2 && std::min(text.find('='), text.size()) == letters;
    if (!isWhole || EVP_DecodeBlock(bytes.data(), reinterpret_cast<const uint8_t*>(text.data()), int(text.size())) !=
                        int(bytes.size()))
        throw FormatError("the text is not valid Base64");
    bytes.resize(bytes.size() - filling);
    return bytes;
}

}  // namespace engine
