#include "engine/files/Checksum.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <zlib.h>

#include <fstream>

#include "engine/core/Errors.h"

namespace engine {
namespace {

class Md5Sum {
public:
    Md5Sum() : context_(EVP_MD_CTX_new(), EVP_MD_CTX_free) {
        if (!context_ || !EVP_DigestInit_ex(context_.get(), EVP_md5(), nullptr)) throw Failure("MD5 is not available");
    }
    void Add(ByteView bytes) { EVP_DigestUpdate(context_.get(), bytes.data(), bytes.size()); }
    std::string Finish() {
        std::array<uint8_t, EVP_MAX_MD_SIZE> digest;
        unsigned length = 0;
        EVP_DigestFinal_ex(context_.get(), digest.data(), &length);
        return ToHex({digest.data(), length});
    }

private:
    std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context_;
};

void ForEachPiece(const std::filesystem::path& path, const std::function<bool()>& stop,
                  const std::function<void(ByteView)>& use) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw FileNotFound(fmt::format("can't open \"{}\"", path.string()));
    std::vector<char> piece(64 * 1024);
    while (file) {
        if (stop && stop())
            throw InvalidOperation(fmt::format("computing the checksum of \"{}\" was cancelled", path.string()));
        file.read(piece.data(), piece.size());
        if (file.gcount() > 0) use(AsBytes({piece.data(), static_cast<size_t>(file.gcount())}));
    }
    if (file.bad()) throw FileError(fmt::format("can't read \"{}\"", path.string()));
}

}  // namespace

std::string Md5(ByteView bytes) {
    Md5Sum sum;
    sum.Add(bytes);
    return sum.Finish();
}

std::string Md5(std::string_view text) {
    return Md5(AsBytes(text));
}

std::string Md5OfFile(const std::filesystem::path& path, const std::function<bool()>& stop) {
    Md5Sum sum;
    ForEachPiece(path, stop, [&](ByteView piece) { sum.Add(piece); });
    return sum.Finish();
}

uint32_t Crc32(ByteView bytes, uint32_t before) {
    return crc32_z(before, bytes.data(), bytes.size());
}

uint32_t Crc32OfFile(const std::filesystem::path& path, const std::function<bool()>& stop) {
    uint32_t sum = 0;
    ForEachPiece(path, stop, [&](ByteView piece) { sum = Crc32(piece, sum); });
    return sum;
}

std::string HmacSha256(std::string_view key, std::string_view text) {
    std::array<uint8_t, 32> digest;
    const ByteView bytes = AsBytes(text);
    if (!HMAC(EVP_sha256(), key.data(), int(key.size()), bytes.data(), bytes.size(), digest.data(), nullptr))
        throw Failure("SHA-256 is not available");
    return ToHex(digest);
}

std::string ToHex(ByteView bytes) {
    return fmt::format("{:02x}", fmt::join(bytes, ""));
}

}  // namespace engine
