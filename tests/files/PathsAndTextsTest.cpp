/*
 * Checks how the client builds its folder paths and URLs, looks up texts by number, stores indexed
 * texts in a binary file, and obscures file names and contents. The path tests run inside a
 * scratch folder used as the working directory, because the redirect file, the log and cache
 * folders and the dump are found relative to it. GamePath, Platform and CSTRING keep static state,
 * so the path fixture resets part of it and the order of calls matters within each test.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "client/files/BinaryData.h"
#include "client/files/FileProcessor.h"
#include "client/frame/base/Utility.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/CSTRING.h"
#include "client/frame/config/GamePath.h"
#include "engine/files/Files.h"

namespace client {

using testing::HasSubstr;

// Init does its work only while m_IsInit is false, so the flag is cleared for each test. The
// destructor body leaves the scratch folder before the member that owns it is destroyed. The
// platform name is set up again after the kind is restored, since tests here switch it to Android
// or OSX.
struct GamePathTest : testing::Test {
    ScratchFolder folder;
    fs::path before = fs::current_path();
    GamePathTest() {
        fs::current_path(folder.path());
        GamePath::m_IsInit = false;
        GamePath::writableAssetBundlePath.clear();
        Platform::kind = PlatformKind::WindowsPlayer;
        Platform::persistentData = (folder / "data").string();
        Platform::shippedFiles = "/shipped";
    }
    ~GamePathTest() {
        fs::current_path(before);
        Platform::kind = PlatformKind::WindowsPlayer;
        Utility::SetupPlatformName("");
    }
};

TEST_F(GamePathTest, PathsAreInitialisedOnce) {
    GamePath::loadDataFromLocalFilePath = true;
    GamePath::Init();
    EXPECT_EQ(GamePath::writableAssetBundleUrl, "file://" + Platform::persistentData + "/Windows");
    EXPECT_EQ(GamePath::GetUrl(PathType::streamingAsset, "a/b.bytes"), "file:///shipped/a/b.bytes");
    EXPECT_EQ(GamePath::GetUrl(PathType::streamingAssetsAssetBundle, "x.ab"), "file:///shipped/Windows/x.ab");
    EXPECT_EQ(GamePath::GetUrl(PathType::absoluteURL, "https://x/y"), "https://x/y");
    EXPECT_TRUE(AppDataModel::GetOptionBool("option.GamePath.loadDataFromLocalFilePath"));
    // The flag is static and the fixture doesn't reset it, while the redirect test expects to find
    // it false at its end.
    GamePath::loadDataFromLocalFilePath = false;

    GamePath::writablePath = "changed";
    GamePath::Init();
    EXPECT_EQ(GamePath::writablePath, "changed");
}

TEST_F(GamePathTest, AndroidUsesItsOwnFoldersAndThePackage) {
    Platform::kind = PlatformKind::Android;
    Platform::shippedFiles = "jar:file:///app.apk!/assets";
    Utility::SetupPlatformName("");
    GamePath::Init();
    EXPECT_EQ(GamePath::writablePath, folder.path().string() + "/");
    EXPECT_EQ(GamePath::streamingAssetsUrl, "jar:file:///app.apk!/assets");
    // The double slash is expected: writablePath already ends in a slash, and the platform part is
    // added with its own.
    EXPECT_EQ(GamePath::writableAssetBundlePath, folder.path().string() + "//Android");
}

TEST_F(GamePathTest, RedirectFileChangesThePaths) {
    EXPECT_FALSE(GamePath::RedirectToCustomLocalFilePath());
    // The file mixes line ends, a comment, a blank line, spaces around an entry and an unknown
    // key. None of them may stop the later entries from being applied. The relative path "mine" is
    // resolved against the working directory.
    WriteAtomically(folder / "customLocalFilePath.txt",
                    std::string_view("# mine\r\n\r\n writablePath=mine \r\nplatform=OSX\nunknown=1\n"
                                     "loadDataFromLocalFilePath=true\ndownloadTestMode=DownloadGroup_1\n"));
    EXPECT_TRUE(GamePath::RedirectToCustomLocalFilePath());
    EXPECT_EQ(GamePath::writablePath, (fs::current_path() / "mine").string());
    EXPECT_EQ(GamePath::writableAssetBundlePath, GamePath::writablePath + "/OSX");
    EXPECT_EQ(GamePath::streamingAssetsAssetBundlePath, "/shipped/OSX");
    EXPECT_FALSE(GamePath::loadDataFromLocalFilePath) << "only 1 may mean true";
    EXPECT_EQ(GamePath::downloadTestMode, DownloadTestMode::DownloadGroup_1);
    EXPECT_TRUE(fs::is_directory("log") && fs::is_directory("cache"));

    GamePath::DumpPaths(true);
    EXPECT_THAT(ReadTextFile("cache/path.txt"), HasSubstr("streamingAssetsAssetBundlePath:/shipped/OSX\n"));
}

TEST(CSTRING, TextsAreFoundByNumberAndTheFirstOfDuplicatesIsKept) {
    EXPECT_EQ(CSTRING::GET_CN(BuiltInText::FolderIntoItself), "7");
    EXPECT_THROW(CSTRING::InitCN(R"({"intKeys":[7,7],"stringValues":["a","b"]})"), DuplicateKey);
    EXPECT_THROW(CSTRING::InitCN(R"({"intKeys":[7,8],"stringValues":["a"]})"), FormatError);
    // Within one call a repeated key throws, but across calls the first text stays. Getting "into
    // itself" below therefore also shows that the two failed calls left no text for 7 behind.
    CSTRING::InitCN(R"({"intKeys":[7,9],"stringValues":["into itself"," is missing"]})");
    CSTRING::InitCN(R"({"intKeys":[7],"stringValues":["other"]})");
    EXPECT_EQ(CSTRING::GET_CN(BuiltInText::FolderIntoItself), "into itself");
    EXPECT_EQ(CSTRING::GET_CN(BuiltInText(999)), "999");

    ScratchFolder folder;
    BinaryWriter out;
    out.Write<int32_t>(1);
    out.Write<int32_t>(5);
    out.WriteText("五");
    WriteAtomically(folder / "texts", out.bytes());
    // Before a table is read, a number comes back as its own text. Afterwards an unknown number
    // such as 6 gives nullopt instead.
    EXPECT_EQ(CSTRING::GET(5), "5");
    CSTRING::Init((folder / "texts").string());
    EXPECT_EQ(CSTRING::GET(5), "五");
    EXPECT_EQ(CSTRING::GET(6), std::nullopt);
}

TEST(BinaryData, TextsAreStoredOnceAndInvalidIndexesRejected) {
    ScratchFolder folder;
    std::string path = (folder / "idle.bytes").string();
    BinaryDataWritter out(path);
    out.Write("walk");
    out.Write(int16_t{-3});
    out.Write("walk");
    out.Write(uint8_t{9});
    out.Write(1);  // This text index doesn't exist.
    out.Close();
    // The text "walk" takes 5 bytes and is stored once, although it is written twice. Each use
    // costs a four-byte index, so the values take 4 + 2 + 4 + 1 + 4 bytes and the whole file 36.
    EXPECT_EQ(fs::file_size(path), 4 + 4 + 5 + 4 + (4 + 2 + 4 + 1 + 4) + 4u);

    BinaryDataReader in(ReadFile(path), path);
    in.BeginRead();
    EXPECT_EQ(in.ReadString(), "walk");
    EXPECT_EQ(in.ReadInt16(), -3);
    EXPECT_EQ(in.ReadString(), "walk");
    EXPECT_EQ(in.ReadByte(), 9);
    EXPECT_THROW(in.ReadString(), OutOfRange);
    in.EndRead();

    BinaryDataWritter empty(path);
    empty.Close();
    EXPECT_EQ(ReadFile(path), (Bytes{0xEF, 0xCD, 0xAB, 0, 0, 0, 0, 0, 0xEF, 0xCD, 0xAB, 0, 0xEF, 0xCD, 0xAB, 0}));
}

TEST(FileProcessor, FileNamesAndContentsAreObscuredAndRestored) {
    ScratchFolder folder;
    GamePath::streamingAssetsAssetBundlePath = folder.path().string();
    BinaryWriter table;
    table.Write<int32_t>(1);
    table.WriteText("ui.ab");
    table.WriteText("0123");
    // The table pairs a plain name with its obscured name. It has to be in the bundle folder
    // before the first lookup, and names it doesn't list are returned unchanged.
    WriteAtomically(folder / "lookupName.bytes", table.bytes());

    ObscureFileProcessor processor;
    processor.Init("key");
    EXPECT_EQ(processor.ProcessFileName("ui.ab"), "0123");
    EXPECT_EQ(processor.ProcessFileName("other.ab"), "other.ab");
    EXPECT_EQ(processor.MD5HashFileName("a"), "33829f311e7d2c2940cbb365c6844d33");  // the hash of "akey"
    Bytes bytes = ToBytes("secret");
    processor.ProcessBytes(bytes);
    EXPECT_NE(AsText(bytes), "secret");
    EXPECT_EQ(processor.ProcessFileContent(bytes), "secret");

    DefaultFileProcessor identity;
    Bytes none;
    // Empty content gives nullopt, not an empty text.
    EXPECT_EQ(identity.ProcessFileContent(none), std::nullopt);
    EXPECT_FALSE(identity.ProcessFile((folder / "none").string(), none));
}

}  // namespace client
