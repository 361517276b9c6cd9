// Compression of texts to plain ASCII and back, and the XXTEA cipher.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/files/Bytes.h"

namespace client {

class Compression {
public:
    // Compresses with gzip and encodes the result as Base64.
    static std::string CompressString(std::string_view text);
    static std::string UnCompressString(std::string_view text);
};

class XXTEAHelper {
public:
    // Encrypts data with XXTEA. Only the first 16 bytes of a key are used. Keys given as text are converted to UTF-16.
    static Bytes Encrypt(ByteView data, ByteView key);
    static Bytes Encrypt(ByteView data, std::string_view key) { return Encrypt(data, KeyBytes(key)); }
    // Decrypts data from Encrypt. Throws FormatError if the key is wrong or the data is damaged.
    static Bytes Decrypt(ByteView data, ByteView key);
    static Bytes Decrypt(ByteView data, std::string_view key) { return Decrypt(data, KeyBytes(key)); }

private:
    static Bytes KeyBytes(std::string_view key);
};

class NetAddressHelper : public Component {
public:
    // The device's first IPv4 address, or an empty text.
    static std::string GetUserAddress();
    BOOST_DESCRIBE_CLASS(NetAddressHelper, (Component), (GetUserAddress), (), ())
};

}  // namespace client
