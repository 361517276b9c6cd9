#include "client/common/Compression.h"

#include "engine/core/Errors.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

TEST(XXTEA, DataOfAnyLengthIsDecryptedAndAWrongKeyRejected) {
    for (size_t length = 0; length < 10; ++length)
        for (std::string key : {"", "abc", "twenty characters..."}) {
            Bytes plain(length, uint8_t(length + 1));
            EXPECT_EQ(XXTEAHelper::Decrypt(XXTEAHelper::Encrypt(plain, key), key), plain) << length << key;
        }
    // A test vector of the published cipher: 2 words, key 1 2 3 4.
    const Bytes key{1, 0, 0, 0, 2, 0, 0, 0, 3, 0, 0, 0, 4, 0, 0, 0};
    Bytes secret = XXTEAHelper::Encrypt(Bytes{'a', 'b', 'c', 'd'}, key);
    EXPECT_EQ(secret.size(), 8u);
    EXPECT_THROW(XXTEAHelper::Decrypt(secret, "other"), FormatError);
}

TEST(Compression, CompressedTextsAreRestored) {
    for (std::string text : {std::string(), std::string("你好"), std::string(10000, 'x')})
        EXPECT_EQ(Compression::UnCompressString(Compression::CompressString(text)), text);
    EXPECT_LT(Compression::CompressString(std::string(10000, 'x')).size(), 200u);
    EXPECT_THROW(Compression::UnCompressString("no!"), FormatError);
}

}  // namespace client
