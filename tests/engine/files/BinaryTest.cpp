#include <gtest/gtest.h>

#include "engine/files/Base64.h"
#include "engine/files/BinaryReader.h"
#include "engine/files/BinaryWriter.h"

namespace engine {

TEST(Binary, NumbersAndBothTextFormatsAreReadBack) {
    std::string longText(300, 'x');
    BinaryWriter out;
    out.Write<int16_t>(-2);
    out.Write<float>(1.5f);
    out.WriteText(longText);
    out.WriteText("");
    out.WriteTableText("两");
    out.WriteTableText("");
    out.Write<bool>(true);
    EXPECT_EQ(out.bytes().size(), 2 + 4 + (2 + 300) + 1 + (2 + 3 + 1) + 2 + 1u);

    BinaryReader in(out.bytes());
    EXPECT_EQ(in.Read<int16_t>(), -2);
    EXPECT_EQ(in.Read<float>(), 1.5f);
    EXPECT_EQ(in.ReadText(), longText);
    EXPECT_EQ(in.ReadText(), "");
    EXPECT_EQ(in.ReadTableText(), "两");
    EXPECT_EQ(in.ReadTableText(), "");
    EXPECT_TRUE(in.Read<bool>());
    EXPECT_TRUE(in.AtEnd());
    EXPECT_THROW(out.WriteTableText(std::string(65536, 'x')), OutOfRange);
}

TEST(Binary, ReaderRefusesTruncatedDataAndKeepsItsPosition) {
    auto refused = [](Bytes data, auto read) {
        BinaryReader in(data, "a.bytes");
        EXPECT_ANY_THROW(read(in));
        EXPECT_EQ(in.position(), 0u);
    };
    refused({1, 2, 3}, [](BinaryReader& in) { in.Read<int32_t>(); });
    refused({5, 'a'}, [](BinaryReader& in) { in.ReadText(); });
    refused({0x80}, [](BinaryReader& in) { in.ReadText(); });
    refused({0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF}, [](BinaryReader& in) { in.ReadText(); });
    refused({1, 0, 'a'}, [](BinaryReader& in) { in.ReadTableText(); });
    refused({0xFF, 0xFF, 0xFF, 0xFF}, [](BinaryReader& in) { in.ReadCount(0); });
    // The size of 2^30 elements of 8 bytes must not wrap around.
    refused({0, 0, 0, 0x40, 0}, [](BinaryReader& in) { in.ReadCount(8); });

    BinaryReader in(AsBytes("ab"), "a.bytes");
    in.Read<char>();
    try {
        in.Read<int32_t>();
        FAIL();
    } catch (const PastTheEnd& e) {
        EXPECT_STREQ(e.what(), "read excess sys=a.bytes read=4 where=1 size=2");
    }
}

TEST(Binary, Base64RoundTripsAndRefusesMalformedText) {
    for (size_t length = 0; length < 8; ++length) {
        const Bytes bytes(length, uint8_t(200 + length));
        EXPECT_EQ(FromBase64(ToBase64(bytes)), bytes);
    }
    for (const char* text : {"QQ==\n\n\n\n", "    QQ==", "QUJD----", "====", "A===", "Q=Q=", "QQ*=", "QQQ"})
        EXPECT_THROW(FromBase64(text), FormatError) << text;
}

}  // namespace engine
