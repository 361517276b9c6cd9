// Checksums in the forms that file lists, scripts and archives use. Thread-safe.
#pragma once

#include "client/Common.h"
#include "engine/files/Checksum.h"

namespace client {

class CrcVerify {
public:
    // Returns the MD5 as lower-case hexadecimal digits.
    static std::string GenMD5(const std::string& val) { return Md5(val); }
    static std::string GenMD5(ByteView bytes) { return Md5(bytes); }
    static std::string GenHash(const std::string& file) { return Md5OfFile(file); }
    static int64_t GenCrc32(const std::string& file) { return Crc32OfFile(file); }
    static int64_t GenCrc32(ByteView bytes) { return Crc32(bytes); }
};

}  // namespace client
