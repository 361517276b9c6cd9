// Texts made small and plain letters again, and the XXTEA cipher.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/files/Bytes.h"

namespace client {

class Compression {
public:
    // gzip, then Base64.
    static std::string CompressString(std::string_view text);
    static std::string UnCompressString(std::string_view text);
};

class XXTEAHelper {
public:
    // Of a key its first 16 bytes count; texts as keys count in UTF-16.
    static Bytes Encrypt(ByteView data, ByteView key);
    static Bytes Encrypt(ByteView data, std::string_view key) { return Encrypt(data, KeyBytes(key)); }
    // Throws FormatError when it was no such key or data.
    static Bytes Decrypt(ByteView data, ByteView key);
    static Bytes Decrypt(ByteView data, std::string_view key) { return Decrypt(data, KeyBytes(key)); }

private:
    static Bytes KeyBytes(std::string_view key);
};

class NetAddressHelper : public Component {
public:
    // This device's first IPv4 address; empty without one.
    static std::string GetUserAddress();
    BOOST_DESCRIBE_CLASS(NetAddressHelper, (Component), (GetUserAddress), (), ())
};

}  // namespace client
