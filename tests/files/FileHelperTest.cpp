/*
 * Checks the file helpers on real files in a scratch folder: listing, copying, cleaning, saving
 * and restoring. Most tests create files with Touch, call a helper and compare the remaining names
 * from Left. Two points matter most: removal must not reach through links, and a failed save must
 * leave the old file whole. Cleaning that is spread over frames needs a test world to move time
 * on.
 */
#include "client/files/FileHelper.h"

#include <gmock/gmock.h>

#include "client/frame/config/GamePath.h"
#include "engine/core/Errors.h"
#include "tests/FullDisk.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

using testing::ElementsAre;

struct FileHelperTest : testing::Test {
    ScratchFolder folder;
    std::string Path(const std::string& name) { return (folder / name).string(); }
    // The content is the name itself, so a test can tell which file it reads. Missing folders are
    // created.
    void Touch(const std::string& name) { FileHelper::WriteAllText(Path(name), name); }
    // Lists files only, so empty folders need a check of their own. The files of a folder come
    // before those of its subfolders, and the tests rely on this order.
    std::vector<std::string> Left() {
        std::vector<std::string> names;
        for (auto& path : FilesBelow(folder.path())) names.push_back(fs::relative(path, folder.path()).string());
        return names;
    }
};

// A name without a dot is returned whole, as for dir.d/file, where the dot of the folder must not
// count. A path without a folder and a name that ends in a dot give nothing. A backslash separates
// folders too.
TEST_F(FileHelperTest, ExtensionFollowsTheLastDotOfTheName) {
    for (auto [path, name] :
         std::initializer_list<std::pair<const char*, std::optional<std::string>>>{{"a/b/c.txt", "txt"},
                                                                                   {"dir/archive.tar.gz", "gz"},
                                                                                   {"dir.d/file", "file"},
                                                                                   {"x/ab", "ab"},
                                                                                   {"x\\ab.c", "c"},
                                                                                   {"name.txt", std::nullopt},
                                                                                   {"a/b.", std::nullopt}})
        EXPECT_EQ(FileHelper::GetExName(path), name) << path;
}

TEST_F(FileHelperTest, FoldersAreListedCleanedAndCopied) {
    for (const char* name : {"b.txt", "a/z.txt", "a/keep.txt", "a/deep/x.lua"}) Touch(name);
    fs::create_directories(folder / "a/none/none");
    EXPECT_THAT(*FileHelper::GetAllFiles(Path(""), "txt"),
                ElementsAre(Path("b.txt"), Path("a/keep.txt"), Path("a/z.txt")));
    EXPECT_THAT(FileHelper::GetAllFilesExcept(Path(""), {"txt"}), ElementsAre(Path("a/deep/x.lua")));
    // A missing folder differs from an empty list.
    EXPECT_EQ(FileHelper::GetAllFiles(Path("missing"), "txt"), std::nullopt);

    // The first list names folders to leave out, the second endings of file names. Only keep.txt
    // passes both.
    FileHelper::CopyDirectory(Path("a"), Path("copy"), {"deep"}, {".lua", "z.txt"});
    EXPECT_THAT(Left(), ElementsAre("b.txt", "a/keep.txt", "a/z.txt", "a/deep/x.lua", "copy/keep.txt"));
    // A copy into itself would meet its own output. It must be refused before the target folder is
    // created.
    EXPECT_THROW(FileHelper::CopyDirectory(Path("a"), Path("a/inner")), InvalidOperation);
    EXPECT_FALSE(fs::exists(Path("a/inner")));

    FileHelper::CleanFolder(Path("a"), {"keep.txt"});
    FileHelper::CleanAllEmptyDirectory(Path(""));
    EXPECT_THAT(Left(), ElementsAre("b.txt", "a/keep.txt", "copy/keep.txt"));
    EXPECT_FALSE(fs::exists(Path("a/none")) || fs::exists(Path("a/deep")));
}

TEST_F(FileHelperTest, RemovingAFolderKeepsTheTargetsOfItsLinks) {
    TestWorld world;
    Touch("letters/dear");
    // Builds the same tree for each way of removing: one link deep inside the folder and one that
    // is passed by its own name. A helper that followed either would delete letters/dear. All
    // links must be gone afterwards, or creating them again would throw.
    auto remove = [&](auto how) {
        Touch("game/deep/a");
        fs::create_directory_symlink(folder / "letters", folder / "game/deep/link");
        fs::create_directory_symlink(folder / "letters", folder / "link");
        how();
        EXPECT_EQ(ReadTextFile(folder / "letters/dear"), "letters/dear");
        EXPECT_FALSE(fs::exists(folder / "game/deep/a"));
        // Asks about the link itself; exists would follow it to its target.
        EXPECT_FALSE(fs::is_symlink(folder / "game/deep/link"));
        EXPECT_FALSE(fs::is_symlink(folder / "link"));
    };
    remove([&] {
        FileHelper::CleanFolder(Path("game"));
        FileHelper::CleanFolder(Path("link"));
    });
    remove([&] {
        // With a slash at the end, the system resolves the link to its target, so this spelling is
        // the more dangerous one.
        for (const char* name : {"game", "link/"}) {
            const SequenceHandle cleaning = RunSequence(FileHelper::CleanupDirectory(Path(name), 100));
            while (!cleaning.isDone()) world.Frame(0.02f);
        }
    });
    remove([&] {
        for (const char* name : {"game", "link/"}) FileHelper::DelFolder(Path(name));
    });
    // The name is free because DelFolder also removes the folder itself. The link leads to a
    // folder with a file, and neither may be taken for empty.
    fs::create_directory_symlink(folder / "letters", folder / "game");
    FileHelper::CleanAllEmptyDirectory(Path(""));
    EXPECT_TRUE(fs::exists(folder / "game/dear"));
}

TEST_F(FileHelperTest, FileModesCreateOverwriteOrAppend) {
    std::string path = Path("new/file");
    FileHelper::SaveBytes(path, FileMode::CreateNew, AsBytes("12345"));
    EXPECT_THROW(FileHelper::SaveBytes(path, FileMode::CreateNew, {}), FileError);
    EXPECT_THROW(FileHelper::SaveBytes(Path("none"), FileMode::Open, {}), FileNotFound);
    // Writes from the start without shortening the file: 12345 becomes ab345. Create, used further
    // below, empties the file first.
    FileHelper::SaveBytes(path, FileMode::OpenOrCreate, AsBytes("ab"));
    FileHelper::SaveBytes(path, FileMode::Append, AsBytes("!"));
    EXPECT_EQ(FileHelper::ReadFileText(path, true), "ab345!");
    FileHelper::SaveBytes(path, FileMode::Create, AsBytes("x"));
    EXPECT_EQ(FileHelper::ReadFileText(path, true), "x");
}

TEST_F(FileHelperTest, FolderIsCleanedAFewFilesPerFrame) {
    TestWorld world;
    for (int i = 10; i < 30; ++i) Touch(fmt::format("f{}", i));
    SequenceHandle cleaning = RunSequence(FileHelper::CleanupDirectory(Path(""), 8));
    // Starting the sequence has not deleted anything yet.
    EXPECT_EQ(Left().size(), 20u);
    fs::remove(folder / "f15");  // Another process has removed this file already.
    std::vector<size_t> left;
    while (!cleaning.isDone()) {
        world.Frame(0.02f);
        left.push_back(Left().size());
    }
    // From 19 files, the frames delete 1, 7, 8 and 3. This fits 20 listed names with at most 8 per
    // frame, where the vanished f15 took one place in the second frame.
    EXPECT_THAT(left, ElementsAre(18, 11, 3, 0));
}

TEST_F(FileHelperTest, FailedSaveKeepsThePreviousFile) {
    GamePath::writablePath = folder.path().string();
    EXPECT_EQ(FileHelper::SaveFileInWritable("a/contacts", "Anna, Bob"), std::nullopt);
    {
        // The block ends the shortage before the files are read again. The error comes back as a
        // text, not as an exception.
        const FullDisk full;
        EXPECT_THAT(FileHelper::SaveFileInWritable("a/contacts", "Anna, Bob, Cleo").value_or(""),
                    testing::HasSubstr("File too large"));
    }
    EXPECT_EQ(ReadTextFile(folder / "a/contacts"), "Anna, Bob");
    // No partly written file may remain beside the old one.
    EXPECT_THAT(Left(), ElementsAre("a/contacts"));
    // A path that leaves the writable folder is a mistake of the caller and throws, unlike a
    // failed write.
    EXPECT_THROW(FileHelper::SaveFileInWritable("../outside", "x"), BadArgument);
}

TEST_F(FileHelperTest, MissingFilesAreLoggedOnRequest) {
    TestWorld world;
    // Both calls return an empty text, but just the second may complain, so the list below has a
    // single line for them.
    EXPECT_EQ(FileHelper::ReadFileText("none", false), "");
    EXPECT_EQ(FileHelper::ReadFileText("none", true), "");
    FileHelper::CopyFile("none", Path("x"));
    EXPECT_THAT(world.TakeComplaints(),
                ElementsAre("unable to load file none", "none copy failed, check the file is exit?"));
}

struct Saved {
    int level = 0;
    std::vector<std::string> names;
    // Saving and restoring see only the members listed here. A new member has to be added to the
    // list.
    BOOST_DESCRIBE_CLASS(Saved, (), (level, names), (), ())
};

TEST_F(FileHelperTest, ObjectsAreRestoredFromTheirFiles) {
    FileHelper::SerializeObjectToFile(Path("saved.json"), Saved{3, {"a", "b"}});
    EXPECT_THAT(FileHelper::DeserializeObjectFromFile<Saved>(Path("saved.json")).names, ElementsAre("a", "b"));
    // The file contains its own name, which is not valid JSON.
    Touch("broken.json");
    EXPECT_THROW(FileHelper::DeserializeObjectFromFile<Saved>(Path("broken.json")), FormatError);
}

TEST_F(FileHelperTest, ApplyingXorTwiceRestoresTheBytes) {
    Bytes bytes = ToBytes("some longer text");
    FileHelper::XORDecode(bytes, "key");
    // Byte 4 is the space after "some". It meets key position 4 % 3 = 1, the letter e.
    EXPECT_EQ(bytes[4], uint8_t(' ' ^ 'e')) << "the key must repeat every three bytes";
    FileHelper::XORDecode(bytes, "key");
    EXPECT_EQ(AsText(bytes), "some longer text");
    // Round brackets are refused, both the plain and the full-width form, while an underscore is
    // allowed.
    EXPECT_FALSE(PathHelper::CheckAssetBundlePathValid("ui/main(1).ab"));
    EXPECT_FALSE(PathHelper::CheckAssetBundlePathValid("ui/（x.ab"));
    EXPECT_TRUE(PathHelper::CheckAssetBundlePathValid("ui/main_1.ab"));
}

}  // namespace client
