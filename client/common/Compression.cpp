/*
 * Encrypts bytes with XXTEA, packs texts as Base64 of gzip data, and finds the device's IPv4
 * address. Encryption turns bytes into 32-bit words, appends their length and mixes them in place;
 * decryption runs the same steps backwards and uses the length to cut off the padding.
 */
#include "client/common/Compression.h"

#include "engine/core/Errors.h"
#include "engine/files/Base64.h"
#include "engine/files/Gzip.h"
#include "engine/net/Network.h"
#include "engine/text/Unicode.h"

namespace client {
namespace {

using Words = std::vector<uint32_t>;
constexpr uint32_t delta = 0x9E3779B9;

// Rounds up to whole words and leaves the spare bytes zero: 5 bytes become 2 words, or 3 with the
// length.
Words ToWords(ByteView bytes, bool withLength) {
    Words words((bytes.size() + 3) / 4);
    if (!bytes.empty()) std::memcpy(words.data(), bytes.data(), bytes.size());
    if (withLength) words.push_back(uint32_t(bytes.size()));
    return words;
}

// The key is always 16 bytes: shorter ones are filled with zeros, longer ones cut.
Words KeyWords(ByteView key) {
    Words words = ToWords(key, false);
    words.resize(4);
    return words;
}

uint32_t Mix(uint32_t sum, uint32_t y, uint32_t z, uint32_t p, uint32_t e, const Words& key) {
    return (((z >> 5) ^ (y << 2)) + ((y >> 3) ^ (z << 4))) ^ ((sum ^ y) + (key[(p & 3) ^ e] ^ z));
}

Bytes ToBytes(const Words& words, size_t count) {
    Bytes bytes(count);
    std::memcpy(bytes.data(), words.data(), count);
    return bytes;
}

}  // namespace

Bytes XXTEAHelper::KeyBytes(std::string_view key) {
    std::u16string wide = ToUtf16(key);
    Bytes bytes(wide.size() * 2);
    if (!wide.empty()) std::memcpy(bytes.data(), wide.data(), bytes.size());
    return bytes;
}

Bytes XXTEAHelper::Encrypt(ByteView data, ByteView key) {
    if (data.empty()) return {};
    Words v = ToWords(data, true);
    const Words k = KeyWords(key);
    const uint32_t n = uint32_t(v.size());
    uint32_t sum = 0, z = v[n - 1];
    // Short data gets more rounds: 3 words get 6 + 17 = 23.
    for (uint32_t rounds = 6 + 52 / n; rounds-- > 0;) {
        sum += delta;
        for (uint32_t p = 0; p < n; ++p) z = v[p] += Mix(sum, v[(p + 1) % n], z, p, (sum >> 2) & 3, k);
    }
    return ToBytes(v, v.size() * 4);
}

Bytes XXTEAHelper::Decrypt(ByteView data, ByteView key) {
    Words v = ToWords(data, false);
    if (v.size() < 2) return {data.begin(), data.end()};
    const Words k = KeyWords(key);
    const uint32_t n = uint32_t(v.size());
    uint32_t y = v[0];
    // Starts at the sum that Encrypt ended with and counts down to 0, visiting the words in
    // reverse.
    for (uint32_t sum = (6 + 52 / n) * delta; sum != 0; sum -= delta)
        for (uint32_t p = n; p-- > 0;) y = v[p] -= Mix(sum, y, v[(p + n - 1) % n], p, (sum >> 2) & 3, k);
    // A wrong key mostly yields an impossible length, which would also make ToBytes read past the
    // words.
    if (v.back() > (v.size() - 1) * 4) throw FormatError("the text wasn't encrypted with this key");
    return ToBytes(v, v.back());
}

std::string Compression::CompressString(std::string_view text) {
    return ToBase64(Gzip(AsBytes(text)));
}

std::string Compression::UnCompressString(std::string_view text) {
    Bytes plain = Gunzip(FromBase64(text));
    return {plain.begin(), plain.end()};
}

// Returns the first IPv4 address outside 127.x, or an empty text if there is none.
std::string NetAddressHelper::GetUserAddress() {
    for (const NetworkInterface& card : NetworkInterfaces())
        for (const std::string& address : card.addresses)
            if (FamilyOf(address) == AddressFamily::IPv4 && !address.starts_with("127.")) return address;
    return "";
}

}  // namespace client
