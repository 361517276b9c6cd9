/*
 * Checks the binary table format from single values up to whole dictionaries of records. A RawFile
 * is filled column by column, its bytes are handed to a second RawFile or saved as a .data file,
 * and the readers must consume them in the same order. A dictionary reads its file on first use,
 * keeps rows in file order and hands out pointers that have to survive additions, Clear and
 * Reload. Errors in a file are thrown with a message naming the cause, while duplicate ids are
 * only logged.
 */
#include <gmock/gmock.h>

#include "client/files/DataLoader.h"
#include "client/files/RawDataDictionary.h"
#include "client/files/RawFileWritter.h"
#include "engine/core/SceneObject.h"
#include "engine/files/Files.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

using testing::ElementsAre;
using testing::HasSubstr;

// The comma fold writes the arguments from left to right. The C++ type of each argument selects
// how it is written, so a float column needs 250.0f and not 250.
template <class... Columns>
RawFile& WriteColumns(RawFile& file, const Columns&... columns) {
    (RawFileWritter::Write(file, columns), ...);
    return file;
}

// Tests write to out and then call Read, which hands over the bytes written so far. The file
// called in is never started for writing, and one test relies on that.
struct RawFileTest : testing::Test {
    RawFile out, in;
    RawFileTest() { out.StartWrite(8); }
    RawFile& Read() {
        in.ReadFromBytes(out.written(), "a.bytes");
        return in;
    }
};

TEST_F(RawFileTest, AllKindsOfValuesAreReadBack) {
    WriteColumns(out, 7, true, 0.5f, "两", "", Vec3(1, 2, 3), Quat::Euler(0, -30, 0));
    RawFileWritter::WriteList(out, std::vector<int>{3, 4, 5});
    RawFileWritter::WriteList(out, std::vector<std::string>{"a", ""});
    RawFileWritter::WriteList(out, std::vector<bool>{true, false});
    RawFileWritter::WriteList(out, std::vector<float>{});
    Read();
    EXPECT_EQ(in.ReadInt(), 7);
    EXPECT_TRUE(in.ReadBool());
    EXPECT_EQ(in.ReadFloat(), 0.5f);
    EXPECT_EQ(in.ReadString(), "两");
    EXPECT_EQ(in.ReadString(), "");
    EXPECT_EQ(RawFileReaderUtils::ReadVector3(in), Vec3(1, 2, 3));
    // Turns of -30 and 330 degrees are the same rotation, so the rotation has to survive and not
    // the angle as it was given.
    EXPECT_EQ(RawFileReaderUtils::ReadQuaternion(in), Quat::Euler(0, 330, 0));
    EXPECT_THAT(RawFileReaderUtils::List_intRead(in), ElementsAre(3, 4, 5));
    EXPECT_THAT(RawFileReaderUtils::List_stringRead(in), ElementsAre("a", ""));
    EXPECT_THAT(RawFileReaderUtils::List_boolRead(in), ElementsAre(true, false));
    // An empty list is read back as a list that tests false. Reaching the end of the file
    // afterwards shows that the readers took exactly what was written.
    EXPECT_FALSE(RawFileReaderUtils::List_floatRead(in));
    EXPECT_TRUE(in.EndOfFile());
}

TEST_F(RawFileTest, FrequentSmallListsShareTheirMemory) {
    for (int i = 0; i < 2; ++i) {
        RawFileWritter::WriteList(out, std::vector<int>{7});
        RawFileWritter::WriteList(out, std::vector<int>{1, 0});
        // 1.0000005f is close enough to 1 for the shared list of three ones to be used, so exactly
        // 1 is read back. Lists with shared memory must not be changed in place, because other
        // records may hold the same one. The list with 0.5f is not shared.
        RawFileWritter::WriteList(out, std::vector<float>{1, 1.0000005f, 1});
        RawFileWritter::WriteList(out, std::vector<float>{0.5f});
    }
    Read();
    auto read = [&] {
        return std::tuple(RawFileReaderUtils::List_intRead(in), RawFileReaderUtils::List_intRead(in),
                          RawFileReaderUtils::List_floatRead(in), RawFileReaderUtils::List_floatRead(in));
    };
    auto [a, b, c, d] = read();
    auto [a2, b2, c2, d2] = read();
    EXPECT_TRUE(a.data() == a2.data() && b.data() == b2.data() && c.data() == c2.data() && d.data() != d2.data());
    EXPECT_THAT(b, ElementsAre(1, 0));
    EXPECT_THAT(c, ElementsAre(1, 1, 1));
}

TEST_F(RawFileTest, EmptyNestedListsAreLeftOut) {
    // The outer count is 3, followed by an empty list, then 1 with the value 5, then 2 with the
    // values 0 and 1. Dropping the empty list moves the others down, so an index in the result is
    // not the index in the file.
    WriteColumns(out, 3, 0, 1, 5, 2, 0, 1);
    auto lists = RawFileReaderUtils::List_List_intRead(Read());
    ASSERT_EQ(lists.size(), 2u);
    EXPECT_THAT(lists[0], ElementsAre(5));
    EXPECT_THAT(lists[1], ElementsAre(0, 1));
    EXPECT_THROW(lists[2], OutOfRange);
}

TEST_F(RawFileTest, InvalidCountsAreRejectedBeforeAllocating) {
    // Only one integer follows each count. With four bytes per element, 1 << 30 elements need 2^32
    // bytes, which is zero in 32-bit arithmetic, so a size check done in 32 bits would let it
    // through.
    for (int count : {-1, 1 << 30, 0x7FFFFFFF}) {
        out.StartWrite(8);
        WriteColumns(out, count, 1);
        EXPECT_THROW(RawFileReaderUtils::List_intRead(Read()), FormatError);
        EXPECT_THROW(RawFileReaderUtils::List_List_List_stringRead(Read()), FormatError);
    }
    EXPECT_THROW(out.WriteString(std::string(70'000, 'x')), OutOfRange);
}

TEST_F(RawFileTest, WritingWithoutStartIsRejectedAndLogged) {
    TestWorld world;
    // Writing to a file that was not started doesn't throw. It logs and leaves the file invalid.
    in.WriteInt(5);
    EXPECT_FALSE(in.IsValid());
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("unable to write packet _mIsWrite is false"));
}

// The described members are the columns, read in the listed order after the id from the base,
// which makes four keys. DoneRead runs once they are filled and turns the stored 250 into 2.5. A
// new member must be added to the description and to WriteTable at the same position.
struct petconfig : RawData<int> {
    std::string name;
    SharedList<strIntData> effects;
    float range = 0;
    void DoneRead(const std::string&) { range *= 0.01f; }
    BOOST_DESCRIBE_CLASS(petconfig, (RawData<int>), (name, effects, range), (), ())
};

// Tables are read as plain files below the scratch folder while loadFromBundle is off. The flag is
// static, so the destructor turns it on again.
struct TableTest : testing::Test {
    TestWorld world;
    ScratchFolder folder;
    std::string crc = "2303207b169415b636a6be50e016dc8c";

    TableTest() {
        DataLoader::loadFromBundle = false;
        RawDataConfig::rootPath = folder.path().string();
    }
    ~TableTest() { DataLoader::loadFromBundle = true; }

    // Writes a header and one row per id. The other arguments spoil a file on purpose: keys
    // changes the stored key count, claimed replaces the true row count, and tail adds raw bytes
    // after the last row.
    void WriteTable(const std::string& name, std::vector<int> ids, int keys = 4, const std::string& tail = "",
                    int claimed = -1) {
        RawFile file;
        file.StartWrite(64);
        WriteColumns(file, 1, 2, 3, keys, crc, claimed < 0 ? int(ids.size()) : claimed);
        for (int id : ids) WriteColumns(file, id, fmt::format("pet {}", id), 1, "fire", id * 2, 250.0f);
        Bytes bytes = file.written();
        bytes.insert(bytes.end(), tail.begin(), tail.end());
        WriteAtomically(folder / name, bytes);
    }
    RawDataIntDictionary<petconfig>& Table(const std::string& url, int splitter = 1) {
        // Each table has its own allocation, so references returned earlier stay valid when the
        // vector grows. The expected checksum is the value of crc at this moment.
        tables_.push_back(std::make_unique<RawDataIntDictionary<petconfig>>(url, 4, splitter, crc));
        return *tables_.back();
    }
    // Get triggers the first read and so raises the file's error. An exception of another type is
    // not caught here and fails the test.
    template <class Error>
    std::string ErrorOf(RawDataIntDictionary<petconfig>& table) {
        try {
            table.Get(1);
        } catch (const Error& e) {
            return e.what();
        }
        return "no error";
    }

private:
    std::vector<std::unique_ptr<RawDataIntDictionary<petconfig>>> tables_;
};

TEST_F(TableTest, TableIsReadOnFirstUseInFileOrder) {
    auto& table = Table("config/rawdata/pets");
    EXPECT_EQ(table.Data(), nullptr);
    // The file is written after the table was made, which works because nothing is read before the
    // first Get.
    WriteTable("config/rawdata/pets.data", {30, 10, 20});
    petconfig* pet = table.Get(10);
    ASSERT_TRUE(pet);
    EXPECT_EQ(pet->name, "pet 10");
    EXPECT_EQ(pet->effects[0].sval, "fire");
    EXPECT_EQ(pet->effects[0].ival, 20);
    EXPECT_FLOAT_EQ(pet->range, 2.5f);
    EXPECT_EQ(table.Get(11), nullptr);

    fs::remove_all(folder / "config");
    EXPECT_TRUE(table.ReadAll()) << "the table must not be read again";
    std::vector<int> ids;
    for (petconfig& each : table.GetData()) ids.push_back(each.id);
    EXPECT_THAT(ids, ElementsAre(30, 10, 20));
    table.Clear();
    // The file is gone by now, and reading it again would throw. A null result therefore shows
    // that Clear leaves the table empty instead of having it read once more.
    EXPECT_EQ(table.Get(10), nullptr);
    EXPECT_EQ(pet->name, "pet 10") << "a held record must stay valid";
    EXPECT_TRUE(RawDataConfig::s_RawDataDictAll().Contains("config/rawdata/pets"));
}

TEST_F(TableTest, RecordsAreFoundAndKeepTheirAddress) {
    std::vector<int> ids;
    // Ids 1024 apart share their lowest ten bits, so a lookup that used only those bits would put
    // all of them in one place. The 3000 made keys lie above every id in the file, which gives
    // 8000 rows in the end.
    for (int i = 0; i < 5000; ++i) ids.push_back(i * 1024 - 7);
    WriteTable("many.data", ids);
    auto& table = Table("many");
    petconfig* first = table.Get(-7);
    table.externalDataSource = [](int key, petconfig& record) {
        record.name = "made";
        return key > 100'000'000;
    };
    for (int i = 0; i < 3000; ++i) ASSERT_EQ(table.Get(100'000'001 + i)->name, "made");
    for (int id : ids) ASSERT_EQ(table.Get(id)->id, id);
    EXPECT_EQ(table.Get(-7), first);
    EXPECT_EQ(table.GetData().size(), 8000u);
}

TEST_F(TableTest, MissingRecordsAreRequestedFromTheExternalSourceOnce) {
    WriteTable("pets.data", {1});
    auto& table = Table("pets");
    int asked = 0;
    // The source fills the record and decides by its result whether the row exists. The table sets
    // the id itself and keeps the row, so the second Get for 5 doesn't ask again.
    table.externalDataSource = [&](int key, petconfig& record) {
        ++asked;
        record.name = "outside";
        return key < 100;
    };
    EXPECT_EQ(table.Get(5)->id, 5);
    EXPECT_EQ(table.Get(5)->name, "outside");
    EXPECT_EQ(asked, 1);
    EXPECT_EQ(table.Get(100), nullptr);
}

TEST_F(TableTest, InvalidTableFilesAreReportedByName) {
    EXPECT_THAT(ErrorOf<FileNotFound>(Table("none")), HasSubstr("none.data Failed"));
    WriteTable("keys.data", {1}, 5);
    EXPECT_THAT(ErrorOf<FormatError>(Table("keys")), HasSubstr("KeyCount Not match expected 4 get 5"));
    WriteTable("short.data", {1, 2}, 4, "", 3);
    EXPECT_THAT(ErrorOf<PastTheEnd>(Table("short")), HasSubstr("read excess sys="));
    // The file claims two billion rows but holds one. It must fail at the end of the data like the
    // short file, not while reserving memory.
    WriteTable("claims.data", {1}, 4, "", 2'000'000'000);
    EXPECT_THAT(ErrorOf<PastTheEnd>(Table("claims")), HasSubstr("read excess sys="));

    WriteTable("excess.data", {1, 2}, 4, "!");
    auto& excess = Table("excess");
    EXPECT_THAT(ErrorOf<FormatError>(excess), HasSubstr("Reader File excess"));
    EXPECT_EQ(excess.Get(2)->id, 2) << "the records that could be read must stay";

    // Only the case of one letter differs. The changed text goes into the file, and crc is
    // restored before the table takes it as the expected value.
    crc = "2303207B169415b636a6be50e016dc8c";
    WriteTable("crc.data", {1});
    crc = "2303207b169415b636a6be50e016dc8c";
    EXPECT_THAT(ErrorOf<FormatError>(Table("crc")), HasSubstr("CRC Not match"));
}

TEST_F(TableTest, ReloadReadsTheFileUnlessItIsInvalid) {
    WriteTable("pets.data", {1});
    auto& table = Table("pets");
    petconfig* pet = table.Get(1);
    WriteTable("pets.data", {1, 2});
    table.Reload();
    EXPECT_TRUE(table.Get(2));
    EXPECT_EQ(pet->name, "pet 1");
    WriteTable("pets.data", {3}, 4, "!");
    // A failed Reload keeps the old rows and takes none from the new file. This differs from a
    // failed first read, which keeps the rows it got.
    EXPECT_THROW(table.Reload(), FormatError);
    EXPECT_TRUE(table.Get(2) && !table.Get(3)) << "the previous rows must stay";
}

TEST_F(TableTest, RowsWrittenAtRuntimeSurviveAReload) {
    WriteTable("pets.data", {1, 2, 3});
    auto& table = Table("pets");
    petconfig* changed = table.Get(1);
    // Three kinds of rows meet the reload: 1 is marked to stay and keeps its address, 2 and 4 come
    // from Write, and 3 is changed in place without a mark, so the file's "pet 3" replaces "old".
    // Reloading twice shows that the protection is not used up by the first time.
    table.LetStay(1);
    changed->name = "Rex";
    for (int id : {2, 4}) {
        petconfig written;
        written.id = id;
        written.name = "Tom";
        table.Write(written);
    }
    table.Get(3)->name = "old";
    for (int times = 0; times < 2; ++times) table.Reload();
    EXPECT_EQ(table.Get(1), changed);
    std::vector<std::string> names;
    for (petconfig& each : table.GetData()) names.push_back(each.name);
    EXPECT_THAT(names, ElementsAre("Rex", "Tom", "pet 3", "Tom"));
}

TEST_F(TableTest, FirstOfTwoEqualIdsIsKept) {
    WriteTable("twice.data", {5, 6, 5});
    auto& table = Table("twice");
    EXPECT_EQ(table.GetData().size(), 2u);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("重复 id 5 in ")));
}

// A row whose DoneRead requests another row, as rows from scripts do.
struct askingconfig : RawData<int> {
    // All rows share this function, and DoneRead calls it without a check, so it has to be set
    // before a table is read.
    static inline std::function<void()> ask;
    void DoneRead(const std::string&) { ask(); }
    BOOST_DESCRIBE_CLASS(askingconfig, (RawData<int>), (), (), ())
};

TEST_F(TableTest, RowsCanBeAddedWhileTheTableIsRead) {
    RawFile file;
    file.StartWrite(64);
    WriteColumns(file, 1, 2, 3, 1, crc, 6, 5, 5, 6, 7, 8, 9);
    WriteAtomically(folder / "asking.data", file.written());
    RawDataIntDictionary<askingconfig> table("asking", 1, 1, crc);
    table.externalDataSource = [](int, askingconfig&) { return true; };
    int next = 100;
    askingconfig::ask = [&] { table.Get(next++); };
    std::vector<int> ids;
    for (askingconfig& row : table.GetData()) ids.push_back(row.id);
    // A row is added only after its DoneRead, so 100 comes before 5. The second 5 still asks for
    // 101 and is then dropped, so 102 follows directly. Rows from the external source don't run
    // DoneRead, or each request would cause another.
    EXPECT_THAT(ids, ElementsAre(100, 5, 101, 102, 6, 103, 7, 104, 8, 105, 9));
    EXPECT_EQ(world.TakeComplaints().size(), 1u) << "id 5 appears twice";
}

TEST_F(TableTest, SplitTablesReadThePartThatContainsTheKey) {
    WriteTable("split_2.data", {250, 251});
    WriteTable("split_0.data", {-5});
    // The key divided by the splitter selects the part: 250 and 299 belong to part 2. The division
    // rounds toward zero, so -5 is in part 0. Rows of parts read earlier stay, which makes three
    // in total.
    auto& table = Table("split", 100);
    EXPECT_EQ(table.Get(250)->name, "pet 250");
    EXPECT_EQ(table.Get(299), nullptr);
    EXPECT_EQ(table.Get(-5)->name, "pet -5");
    EXPECT_EQ(table.GetData().size(), 3u);
}

}  // namespace client
