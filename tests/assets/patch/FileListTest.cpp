#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "client/assets/patch/AssetBundleInfo.h"
#include "client/assets/patch/LocalVersionTable.h"
#include "engine/core/Errors.h"
#include "engine/files/BinaryWriter.h"
#include "engine/files/Files.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

AssetBundleInfo Entry(std::string path, int version = 1, int group = 0) {
    AssetBundleInfo entry;
    entry.filePath = std::move(path);
    entry.version = version;
    entry.crc = 0xFFFFFFFF;
    entry.fileSize = 5'000'000'000;
    entry.group = group;
    entry.svn = 9;
    return entry;
}

Bytes ListOf(std::vector<std::string> paths) {
    BinaryWriter out;
    out.WriteText("tool");
    out.Write<int32_t>(int(paths.size()));
    for (const std::string& path : paths) {
        out.WriteText(path);
        for (int i = 0; i < 28; ++i) out.Write<uint8_t>(1);
    }
    out.WriteText("end");
    return out.Take();
}

TEST(FileList, FileFormatIsUnchanged) {
    Bytes expected = ToBytes(std::string("\x01h\x01\x00\x00\x00", 6));
    for (std::string_view part :
         {std::string_view("\x04\xE4\xB8\xA4z"), std::string_view("\x02\x00\x00\x00", 4),
          std::string_view("\xFF\xFF\xFF\xFF\x00\x00\x00\x00", 8),
          std::string_view("\x00\xF2\x05\x2A\x01\x00\x00\x00", 8),
          std::string_view("\x03\x00\x00\x00\x09\x00\x00\x00", 8), std::string_view("\x09\r\nFILEEND")})
        expected.insert(expected.end(), part.begin(), part.end());
    AssetBundleInfoList list("h", {Entry("两z", 2, 3)});
    EXPECT_EQ(list.Write(), expected);

    AssetBundleInfoList read = AssetBundleInfoList::Read(expected, "list");
    EXPECT_THAT(read.entries(), ElementsAre(Entry("两z", 2, 3)));
    EXPECT_EQ(read.topVersion(), 2);
    for (size_t length = 0; length < expected.size(); ++length)
        EXPECT_THROW(AssetBundleInfoList::Read(ByteView(expected).first(length), "cut"), Failure) << length;
}

TEST(FileList, PathsOutsideTheBundleFolderAreRejected) {
    for (const std::string& path : std::vector<std::string>{
             "../x.ab", "a/../x.ab", "a\\..\\x.ab", "/etc/x", "\\x", "C:\\x", "c:x", "", "a/..", {"a\0.ab", 5}}) {
        EXPECT_THROW(AssetBundleInfoList::Read(ListOf({path}), "list"), FormatError) << path;
    }
    EXPECT_NO_THROW(AssetBundleInfoList::Read(ListOf({"..a/b..ab", "a.ab"}), "list"));
    EXPECT_THROW(AssetBundleInfoList::Read(ListOf({"a.ab", "a.ab"}), "list"), DuplicateKey);
}

TEST(FileList, EntriesOutliveTheirList) {
    AssetBundleInfoPtr entry;
    {
        AssetBundleInfoList list("", {Entry("a.ab"), Entry("b.ab", 7)});
        entry = list.Find("b.ab");
        EXPECT_FALSE(list.Find("c.ab"));
    }
    EXPECT_EQ(entry->version, 7);
}

TEST(FileList, EntriesAreSortedAndConvertedToCsvAndBack) {
    std::vector<AssetBundleInfo> entries{Entry("a", 3, 2), Entry("b", 3, 1), Entry("c", 9, 1)};
    std::sort(entries.begin(), entries.end());
    EXPECT_EQ(entries[0].filePath + entries[1].filePath + entries[2].filePath, "cba");
    EXPECT_EQ(AssetBundleInfo::ReadFromCSV(entries[0].ToCSV()), entries[0]);
    EXPECT_THROW(AssetBundleInfo::ReadFromCSV("a,1,2,x,4,5"), FormatError);

    AssetBundleInfoList list("", {Entry("good.ab"), Entry("bad?.ab"), Entry("bad#.ab")});
    EXPECT_THAT(list.RemoveInvalidPaths(), ElementsAre("bad#.ab", "bad?.ab"));
    EXPECT_THAT(list.entries(), ElementsAre(Entry("good.ab")));
}

TEST(LocalVersionTable, DamagedTableIsReportedAndAMissingOneIsEmpty) {
    ScratchFolder folder;
    std::string path = (folder / "local.bytes").string();
    LocalVersionTable table, read;
    EXPECT_TRUE(LoadLocalVersionFile(path, read));
    table["b.ab"] = {3, 1};
    table["a.ab"] = {2, 0};
    SaveLocalVersionFile(path, table);
    EXPECT_TRUE(LoadLocalVersionFile(path, read));
    EXPECT_EQ(read, table);

    Bytes bytes = ReadFile(path);
    bytes.pop_back();
    WriteAtomically(path, bytes);
    EXPECT_FALSE(LoadLocalVersionFile(path, read));
    EXPECT_EQ(read.size(), 1u);
}

}  // namespace
}  // namespace client
