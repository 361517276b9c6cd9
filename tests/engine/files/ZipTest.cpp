#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <thread>

#include "engine/core/Errors.h"
#include "engine/files/Checksum.h"
#include "engine/files/Files.h"
#include "engine/files/Gzip.h"
#include "engine/files/RestingFile.h"
#include "engine/files/ZipReader.h"
#include "engine/files/ZipWriter.h"

namespace engine {
namespace {

const std::string text = std::string(100'000, 'a') + "end";

Bytes Packed(int level = 9) {
    ZipWriter zip(level);
    zip.AddFolder("folder/");
    zip.Add("folder/两.txt", text);
    zip.Add("empty", "");
    return zip.Finish();
}

void ExpectContent(const ZipReader& zip) {
    ASSERT_EQ(zip.entries().size(), 3u);
    EXPECT_EQ(zip.entries()[0].name, "folder/");
    EXPECT_EQ(AsText(zip.Read(zip.Find("folder/两.txt").value())), text);
    EXPECT_TRUE(zip.Read(2).empty());
    EXPECT_FALSE(zip.Find("none"));
}

}  // namespace

TEST(Zip, ArchiveOpensFromMemoryAFileOrInsideALargerFile) {
    EXPECT_EQ(Packed(), Packed()) << "same entries, same bytes";
    EXPECT_LT(Packed().size(), 1000u);
    EXPECT_GT(Packed(0).size(), text.size());
    ExpectContent(ZipReader::FromMemory(Packed(0)));

    ScratchFolder folder;
    WriteAtomically(folder / "a.zip", Packed());
    ExpectContent(ZipReader::FromFile(folder / "a.zip"));
    AppendToFile(folder / "larger", AsBytes("something else "));
    AppendToFile(folder / "larger", Packed());
    ExpectContent(ZipReader::FromFile(folder / "larger", 15));
}

TEST(Zip, LongDirectoriesAreReadInFewSteps) {
    ScratchFolder folder;
    ZipWriter zip(0);
    for (int i = 0; i < 3000; ++i) zip.Add(fmt::format("scripts/{}.lua", i), std::to_string(i));
    zip.WriteTo(folder / "a.zip");
    const auto readings = [] {
        const std::string counts(AsText(ReadFile("/proc/self/io")));
        return std::stoi(counts.substr(counts.find("syscr: ") + 7));
    };
    const int before = readings();
    const ZipReader archive = ZipReader::FromFile(folder / "a.zip");
    EXPECT_LT(readings(), before + 500);
    for (int i : {0, 1234, 2999})
        EXPECT_EQ(AsText(archive.Read(archive.Find(fmt::format("scripts/{}.lua", i)).value())), std::to_string(i));
}

TEST(Zip, ManyArchivesStayReadableWithFewOpenFiles) {
    ScratchFolder folder;
    const auto openFiles = [] { return std::distance(fs::directory_iterator("/proc/self/fd"), {}); };
    const auto before = openFiles();
    std::vector<ZipReader> archives;
    for (size_t i = 0; i < RestingFile::maxOpen + 20; ++i) {
        const fs::path path = folder / std::to_string(i);
        WriteAtomically(path, Packed());
        archives.push_back(ZipReader::FromFile(path));
    }
    for (const ZipReader& each : archives) ExpectContent(each);
    EXPECT_LE(openFiles(), before + int(RestingFile::maxOpen));
    WriteAtomically(folder / "0", Packed(0));
    EXPECT_THAT([&] { archives[0].Read(1); },
                testing::ThrowsMessage<FormatError>(testing::HasSubstr("was replaced while it was in use")));
    archives.clear();
    EXPECT_LE(openFiles(), before + int(RestingFile::maxOpen));
}

// A program has its first archives only once, so each attempt gets a process of its own.
TEST(Zip, SeveralThreadsCanWriteTheFirstArchives) {
    const auto writeAtOnce = [] {
        std::atomic<int> ready = 0;
        std::vector<std::thread> threads;
        for (int i = 0; i < 4; ++i)
            threads.emplace_back([&] {
                for (++ready; ready < 4;) {
                }
                Packed(0);
            });
        for (std::thread& each : threads) each.join();
        std::_Exit(0);
    };
    for (int i = 0; i < 200; ++i) ASSERT_EXIT(writeAtOnce(), testing::ExitedWithCode(0), "");
}

TEST(Zip, DamagedArchivesThrowErrorsThatNameThem) {
    EXPECT_THROW(ZipReader::FromMemory({}), FormatError);
    EXPECT_THROW(ZipReader::FromMemory(ToBytes("no archive")), FormatError);
    EXPECT_THROW(ZipReader::FromFile("/none.zip"), FileNotFound);

    Bytes stored = Packed(0);
    stored[stored.size() / 2] ^= 1;
    ZipReader zip = ZipReader::FromMemory(stored, "a.zip");
    try {
        zip.Read(1);
        FAIL() << "the checksum was not tested";
    } catch (const FormatError& e) {
        EXPECT_THAT(e.what(), testing::HasSubstr("a.zip"));
    }

    // An entry that claims 2 GB for a few packed bytes: its size is stored 24 bytes into its record of the index.
    Bytes bomb = Packed();
    size_t record = AsText(bomb).rfind("PK\x01\x02");
    record = AsText(bomb).rfind("PK\x01\x02", record - 1);
    std::fill_n(bomb.begin() + record + 24, 3, 0xFF);
    bomb[record + 27] = 0x7F;
    EXPECT_THROW(ZipReader::FromMemory(bomb), FormatError);
}

TEST(Zip, ReadingStopsWhenTheCallbackReturnsFalse) {
    ZipReader zip = ZipReader::FromMemory(Packed());
    size_t blocks = 0;
    EXPECT_FALSE(zip.ReadBlocks(1, 4096, [&](ByteView block) { return block.size() == 4096 && ++blocks < 3; }));
    EXPECT_EQ(blocks, 3u);
}

TEST(Checksum, ChecksumsMatchThePublishedValues) {
    EXPECT_EQ(Md5(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(Md5("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(Crc32(AsBytes("123456789")), 0xCBF43926u);
    EXPECT_EQ(Crc32(AsBytes("456789"), Crc32(AsBytes("123"))), 0xCBF43926u);
    EXPECT_EQ(HmacSha256("Jefe", "what do ya want for nothing?"),
              "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
    ScratchFolder folder;
    WriteAtomically(folder / "a", std::string_view(text));
    EXPECT_EQ(Md5OfFile(folder / "a"), Md5(text));
    EXPECT_EQ(Crc32OfFile(folder / "a"), Crc32(AsBytes(text)));
}

TEST(Gzip, GzipRoundTripsAndRefusesDamagedOrOversizedData) {
    Bytes packed = Gzip(AsBytes(text));
    EXPECT_EQ(AsText(Gunzip(packed)), text);
    EXPECT_TRUE(Gunzip(Gzip({})).empty());
    Bytes joined = packed;
    for (uint8_t byte : Gzip(AsBytes("more"))) joined.push_back(byte);
    EXPECT_EQ(AsText(Gunzip(joined)), text + "more");
    EXPECT_THROW(Gunzip(packed, 1000), FormatError);
    packed.resize(packed.size() - 9);
    EXPECT_THROW(Gunzip(packed), FormatError);
    EXPECT_EQ(AsText(UnpackZlib(PackZlib(AsBytes(text)))), text);
    EXPECT_THROW(UnpackZlib(Gzip(AsBytes(text))), FormatError);
}

}  // namespace engine
