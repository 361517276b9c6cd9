// Checksums as the servers and archives write them: MD5 and HMAC-SHA-256 in lower-case hex, the CRC-32 of zip.
#pragma once

#include "engine/files/Bytes.h"

namespace engine {

std::string Md5(ByteView bytes);
std::string Md5(std::string_view text);
// `stop` is polled while a large file is read; if it returns true, the call ends with an exception.
std::string Md5OfFile(const std::filesystem::path& path, const std::function<bool()>& stop = nullptr);

// Continues from `before`, so that data can be processed piece by piece: crc = Crc32(piece, crc).
uint32_t Crc32(ByteView bytes, uint32_t before = 0);
uint32_t Crc32OfFile(const std::filesystem::path& path, const std::function<bool()>& stop = nullptr);

// Signs a text: only somebody who knows the key can compute this.
std::string HmacSha256(std::string_view key, std::string_view text);

std::string ToHex(ByteView bytes);

}  // namespace engine
