/*
 * Checks how logical paths lead to data in bundles, in loose files that override them, and in
 * downloads that replace shipped bundles. A test ships bundles into the asset world, starts the
 * loader component and opens the bundles; only then can paths be read. Tables use the same route,
 * so a table that is requested too early must recover once its bundle is open.
 */
#include "client/files/DataLoader.h"

#include <gmock/gmock.h>

#include "client/files/RawFileWritter.h"
#include "client/tables/CommonTables.h"
#include "client/tables/SharedTable.h"
#include "engine/content/Bundle.h"
#include "tests/assets/AssetWorld.h"
#include "tests/engine/content/PackBundle.h"

namespace client {

using testing::ElementsAre;
using testing::HasSubstr;

struct DataLoaderTest : testing::Test {
    AssetWorld world;
    DataLoader* loader = nullptr;

    DataLoaderTest() { AddContentKinds(); }

    static std::string Packed(const std::string& bundle, const std::string& name, const std::string& text) {
        return std::string(AsText(PackBundle(bundle, {{name, "text", text}})));
    }
    // Creates the component but opens no bundle, so that tests can look at the time before
    // loading.
    DataLoader& Start() {
        Register<DataLoader>("ConfigData.DataLoader");
        return *(loader = &SceneObject::Create("loader").AddComponent<DataLoader>());
    }
    static std::string Text(const std::string& path) { return std::string(AsText(DataLoader::ReadData(path))); }
};

TEST_F(DataLoaderTest, LogicalPathsAreMappedToBundles) {
    world.Ship({"config.ab", 1, 0, Packed("config.ab", "setting.one", "one")});
    world.Ship({"data.ab", 1, 0, Packed("data.ab", "foo", "foo")});
    Start().LoadConfigBundle();
    // The first folder selects config.ab. The rest is put in lower case, loses its extension and
    // has its slashes turned into dots, which gives setting.one.
    EXPECT_EQ(Text("Config/Setting/One.bytes"), "one");
    EXPECT_EQ(Text("config/setting/one"), "one");
    EXPECT_EQ(Text("data/foo"), "foo");
    EXPECT_EQ(DataLoader::ReadString("", "setting/one.txt"), "one");

    // Returns the message, so that the cases below can compare exact texts.
    auto errorOf = [](const std::string& path) -> std::string {
        try {
            DataLoader::ReadData(path);
        } catch (const Failure& e) {
            return e.what();
        }
        return "no error";
    };
    EXPECT_EQ(errorOf("config/none.txt"), "unable to find asset config/none.txt from bundle config.ab");
    EXPECT_EQ(errorOf("other/none.txt"), "unknown bundlename other");
    EXPECT_EQ(errorOf(".hidden"), "unknown bundlename ");
    EXPECT_THAT(errorOf("alone"), HasSubstr("alone"));
    // Scripts belong to binary.ab, which this test does not ship.
    EXPECT_THAT(errorOf("lua/main.lua"), HasSubstr("binary.ab is not open"));
}

TEST_F(DataLoaderTest, InjectedLooseFilesOverrideBundles) {
    world.Ship({"data.ab", 1, 0, Packed("data.ab", "foo", "packed")});
    Start().LoadConfigBundle();
    world.TakeComplaints();  // Discards the warning that there is no config.ab.
    WriteAtomically(fs::path(GamePath::writablePath) / "inject/data/Foo.txt", std::string_view("loose"));
    // This file lies in no folder that could name a bundle, so it is not counted below.
    WriteAtomically(fs::path(GamePath::writablePath) / "inject/stray.txt", std::string_view("no part"));
    // A loose file has no effect until InitInjection has run.
    EXPECT_EQ(Text("data/foo.bytes"), "packed");
    EXPECT_EQ(DataLoader::InitInjection().size(), 1u);
    EXPECT_EQ(Text("data/foo.bytes"), "loose");
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("data injection -> ")));
    // Without its loose file, the path leads to the bundle again, and no second InitInjection is
    // needed.
    fs::remove(fs::path(GamePath::writablePath) / "inject/data/Foo.txt");
    EXPECT_EQ(Text("data/foo.bytes"), "packed");
}

TEST_F(DataLoaderTest, TableRequestedTooEarlyLoadsOnceItsBundleIsOpen) {
    // Builds a table file with one row in memory. The header takes its key limit and checksum from
    // the table type itself, so the test stays valid when that type changes.
    RawFile file;
    file.StartWrite(64);
    file.MaxKeys = textreplaceconfig::MAXKEY;
    file.CRC = textreplaceconfig::CRC;
    file.EntryCount = 1;
    file.WriteHeader();
    textreplaceconfig row;
    row.id = 5;
    row.dest_string = "new";
    RawFileWritter::Write(file, row);
    world.Ship(
        {"config.ab", 1, 0, Packed("config.ab", "rawdata.textreplaceconfig", std::string(AsText(file.written())))});
    world.Ship({"data.ab", 1, 0, Packed("data.ab", "foo", "foo")});
    Start();
    // An early lookup gives null and does not throw. The second one must stay silent, or a lookup
    // in each frame would flood the log.
    for (int times = 0; times < 2; ++times) EXPECT_EQ(FindRow<textreplaceconfig>(5), nullptr);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("config.ab is not open"))) << "must be reported once";
    // An explicit reload, unlike a lookup, reports the closed bundle by throwing.
    EXPECT_THROW(TableOf<textreplaceconfig>().Reload(), InvalidOperation);
    loader->LoadConfigBundle();
    // The early failure must not be remembered: the same lookup now loads the table.
    ASSERT_NE(FindRow<textreplaceconfig>(5), nullptr);
    EXPECT_EQ(FindRow<textreplaceconfig>(5)->dest_string, "new");
    TableOf<textreplaceconfig>().CreateData(0);
}

TEST_F(DataLoaderTest, ShippedBundleReplacesADamagedOrMissingDownload) {
    // Version 1 is shipped, and the server offers version 2 of the same bundle.
    world.Ship({"base.ab", 1, 0, Packed("base.ab", "main", "shipped")});
    sample::ContentServer server;
    const sample::ContentServer::File file{"base.ab", 2, 0, Packed("base.ab", "main", "downloaded")};
    server.Offer(file);
    world.StartPatching(server.address() + "/files");
    EXPECT_EQ(world.FetchList(server.address() + "/list"), 2);
    const AssetBundleInfo newer = AssetWorld::Describe(file);
    // The download counts only with both its record and its file in place.
    world.updates->UpdateLocalFileVersion(newer);
    fs::path downloaded = fs::path(GamePath::writableAssetBundlePath) / "base.ab";
    WriteAtomically(downloaded, file.bytes);
    Start().LoadStartupBundles();
    EXPECT_EQ(Text("base/main.lua"), "downloaded");

    std::string damagedInside = Packed("base.ab", "main", std::string(1000, 'x'));
    // Changes one byte shortly after the entry's name. The size stays right, so a check of the
    // length alone would not notice the damage.
    damagedInside[damagedInside.find("main.text") + 13] ^= 0x55;
    // Three cases: a file that is far too short, one with a wrong byte, and, for the empty value,
    // no file at all.
    for (std::optional<std::string> content : {std::optional<std::string>("torn"), std::optional(damagedInside), {}}) {
        content ? WriteAtomically(downloaded, *content) : void(fs::remove(downloaded));
        // The pass before has made the shipped bundle current, so the download is recorded afresh.
        world.updates->RemoveLocalVersionFileRecord("base.ab");
        world.updates->UpdateLocalFileVersion(newer);
        loader->LoadStartupBundles();
        EXPECT_EQ(Text("base/main.lua"), "shipped");
        EXPECT_FALSE(world.TakeComplaints().empty());
        FileAssetInfo info;
        // The record must point to the shipped file again, not just the data that was read.
        EXPECT_EQ(world.updates->GetLocalFile("base.ab", info), eFileLocation::eStreamingAsset);
    }
}

}  // namespace client
