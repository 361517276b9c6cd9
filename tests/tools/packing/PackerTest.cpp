// Packs sources and reads the bundles as the client does, with real files, archives and lists.
#include "tools/packing/Packer.h"

#include "client/assets/bundles/AssetbundleProperty.h"
#include "client/assets/patch/AssetBundleInfo.h"
#include "client/tables/AllTables.h"
#include "engine/content/Bundle.h"
#include "engine/content/Manifest.h"
#include "engine/content/SpriteData.h"
#include "engine/content/Template.h"
#include "engine/content/TextAsset.h"
#include "engine/files/Checksum.h"
#include "engine/files/ZipReader.h"
#include "engine/files/ZipWriter.h"
#include "engine/json/Records.h"
#include "engine/render/Astc.h"
#include "engine/render/PictureSize.h"
#include "tests/engine/core/TestWorld.h"
#include "tools/packing/Atlas.h"

namespace packing {
namespace {

using namespace engine;
using client::AssetBundleInfoList;
using testing::ElementsAre;
using testing::HasSubstr;

struct PackerTest : testing::Test {
    TestWorld world;
    ScratchFolder folder;
    Order order{folder / "source", folder / "out", {}, "Windows"};

    PackerTest() { AddContentKinds(); }
    ~PackerTest() {
        for (Bundle* bundle : Bundle::All()) bundle->Unload(UnloadAssets::Yes);
    }
    void Source(const std::string& path, std::string_view text) { WriteAtomically(order.source / path, text); }
    Bundle* Open(const std::string& name) { return Bundle::Open(order.target / name); }
    fs::path ListFile() const { return order.target / "assetbundleServerInfo.bytes"; }
    AssetBundleInfoList List() { return AssetBundleInfoList::Read(ReadFile(ListFile()), "list"); }
    // Replaces a packed bundle by one that another packer has made: without compression, and with changed files.
    void Repack(const std::string& bundle, const std::function<Bytes(const std::string& name, Bytes file)>& change) {
        const ZipReader packed = ZipReader::FromFile(order.target / bundle);
        ZipWriter other(0);
        for (size_t i = 0; i < packed.entries().size(); ++i) {
            const std::string& name = packed.entries()[i].name;
            other.Add(name, change(name, packed.Read(i)));
        }
        const Bytes bytes = other.Finish();
        WriteAtomically(order.target / bundle, bytes);
        std::vector<client::AssetBundleInfo> entries = List().entries();
        client::AssetBundleInfo& entry = *std::ranges::find(entries, bundle, &client::AssetBundleInfo::filePath);
        entry.crc = Crc32(bytes);
        entry.fileSize = int64_t(bytes.size());
        WriteAtomically(ListFile(), AssetBundleInfoList("", entries).Write());
    }
};

TEST_F(PackerTest, FoldersBecomeBundlesWithTheMainAssetFirst) {
    Source("ui/common.ab/a.txt", "first by name");
    Source("ui/common.ab/Window.v2.template.json", R"({"children": [{"template": "@ui/parts.ab:Frame"}]})");
    Source("ui/common.ab/pets.proto", "message Pet {}");
    Source("ui/parts.ab/Frame.template.json", "{}");
    Source("Config/readme.txt", "no part of anything");
    Source("config/lookup/Names.txt", "小");
    Pack(order);
    Open("ui/parts.ab");
    Bundle* bundle = Open("ui/common.ab");
    EXPECT_EQ(bundle->name(), "ui/common.ab");
    EXPECT_EQ(bundle->Load<Asset>()->name(), "Window.v2");
    EXPECT_EQ(bundle->Load<Template>("window.v2")->root().transform().Child(0).name(), "Frame");
    EXPECT_EQ(bundle->Load<TextAsset>("pets")->text(), "message Pet {}") << "scripts read such files with pb.load";
    EXPECT_EQ(Open("config.ab")->Load<TextAsset>("lookup.names")->text(), "小");
    Manifest* manifest = Open("Windows")->Load<Manifest>(Manifest::assetName);
    EXPECT_THAT(manifest->AllBundles(), ElementsAre("config.ab", "ui/common.ab", "ui/parts.ab"));
    EXPECT_THAT(manifest->AllDependencies("ui/common.ab"), ElementsAre("ui/parts.ab"));
}

TEST_F(PackerTest, FilesLeftByEditorsAreIgnored) {
    Source("lua/chat.lua", "");
    Source("a.ab/signs.atlas/star.png", AsText(EncodePng(Image(4, 4, Color::red))));
    Pack(order);
    for (const char* left : {"lua/chat.lua~", "lua/._chat.lua", "lua/.old/chat.lua", "a.ab/._x.template.json",
                             "a.ab/signs.atlas/._star.png", ".trash/b.ab/x.template.json", "ui/.x.template.json"})
        Source(left, "no content");
    fs::create_symlink("author@home.17", order.source / "lua/.#chat.lua");
    EXPECT_EQ(Pack(order).changed, 0u);
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty());
}

TEST_F(PackerTest, TablesArePackedInTheFormatOfTheirRows) {
    Source("config/rawdata/SceneConfig.json",
           R"([{"id": 7, "scencename": "town", "defaultEnter": [3, 4], "LODDistances": [0.5], "field": true,
                                                  "jsonData": {"music": 7}}, {"id": 8}])");
    Source("ui/a.ab/A.template.json", "{}");
    Source("config/setting/assetbundle_property.json",
           R"([{"abname": "ui/a.ab", "isStatic": true, "type": "GameObject"}])");
    Source("config/rawdata/hats.attachmenthatconfig.json", R"([{"id": 1, "Effects": [{"sval": "hand", "ival": 12}]}])");
    Source("config/rawdata/BuffConfig.JSON", R"([{"id": 1, "icon": 3}])");
    Pack(order);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(testing::HasSubstr("without \"scenedataname\"")));
    Bundle* bundle = Open("config.ab");
    client::RawFile file;
    auto read = [&]<class Row>(const std::string& name, Row row) {
        file.ReadFile(bundle->Load<TextAsset>(name)->bytes());
        EXPECT_EQ(file.CRC, Row::CRC);
        EXPECT_EQ(file.MaxKeys, Row::MAXKEY);
        client::RawFileReaderUtils::ReadColumns(file, row);
        return row;
    };
    auto scene = read("rawdata.sceneconfig", client::sceneconfig());
    EXPECT_EQ(scene.id, 7);
    EXPECT_EQ(scene.scencename, "town");
    EXPECT_THAT(std::vector<int>(scene.defaultEnter.begin(), scene.defaultEnter.end()), ElementsAre(3, 4));
    EXPECT_EQ(scene.LODDistances[0], 0.5f);
    EXPECT_TRUE(scene.field);
    EXPECT_EQ(scene.jsonData, R"({"music":7})");
    client::sceneconfig second;
    client::RawFileReaderUtils::ReadColumns(file, second);
    EXPECT_EQ(second.id, 8);
    EXPECT_TRUE(file.EndOfFile());
    auto properties =
        client::AssetbundleProperty::Read(bundle->Load<TextAsset>("setting.assetbundle_property")->bytes());
    EXPECT_TRUE(properties[0].isStatic && properties[0].IsGameObject());
    EXPECT_EQ(read("rawdata.hats", client::attachmenthatconfig()).Effects[0].ival, 12);
    // This is the column's default: 0 would freeze the creature.
    EXPECT_EQ(read("rawdata.buffconfig", client::buffconfig()).animatorSpeed, -1);
}

TEST_F(PackerTest, OnlyChangedBundlesGetANewVersion) {
    Source("a.ab/a.txt", "1");
    Source("a.ab/bundle.json", R"({"group": 3})");
    Source("b.ab/b.txt", "1");
    EXPECT_EQ(Pack(order).changed, 3u);
    Bytes first = ReadFile(order.target / "assetbundleServerInfo.bytes");
    EXPECT_EQ(Pack(order).changed, 0u);
    EXPECT_EQ(ReadFile(order.target / "assetbundleServerInfo.bytes"), first);
    Source("b.ab/b.txt", "2");
    Result result = Pack(order);
    EXPECT_EQ(result.changed, 1u);
    AssetBundleInfoList list = List();
    EXPECT_EQ(list.Find("a.ab")->version, 1);
    EXPECT_EQ(list.Find("a.ab")->group, 3);
    EXPECT_EQ(list.Find("b.ab")->version, 2);
    EXPECT_EQ(list.Find("b.ab")->fileSize, int64_t(fs::file_size(order.target / "b.ab")));
}

// Bundles are only compressed again if the file in the target folder isn't the one of the earlier list.
TEST_F(PackerTest, NextReleaseIsWholeWhateverHappenedToTheFilesOfTheLastOne) {
    Source("a.ab/a.txt", "the first text of this bundle");
    Source("b.ab/b.txt", "1");
    Pack(order);
    const fs::path file = order.target / "a.ab", list = ListFile();
    const Bytes packed = ReadFile(file), listed = ReadFile(list);
    Bytes flipped = packed;
    flipped[packed.size() / 2] ^= 1;
    for (const Bytes& damaged : {Bytes(), Bytes(packed.begin(), packed.end() - 9), flipped, ToBytes("no archive")}) {
        WriteAtomically(file, damaged);
        EXPECT_EQ(Pack(order).changed, 0u);
        EXPECT_EQ(ReadFile(file), packed);
    }
    fs::remove(file);
    Pack(order);
    EXPECT_EQ(ReadFile(file), packed);

    // The packing of a change was interrupted before the list was written, and the author has taken the change back.
    Source("a.ab/a.txt", "another text");
    Pack(order);
    WriteAtomically(list, listed);
    Source("a.ab/a.txt", "the first text of this bundle");
    EXPECT_EQ(Pack(order).changed, 0u);
    EXPECT_EQ(ReadFile(file), packed);
    EXPECT_EQ(ReadFile(list), listed);
}

// Otherwise players would download the whole game again when the packer gets another version of zlib.
TEST_F(PackerTest, BundleWithTheSameContentStaysAsItWasCompressed) {
    Source("a.ab/a.txt", std::string(500, 'a'));
    Pack(order);
    Repack("a.ab", [](auto&, Bytes file) { return file; });
    const Bytes stored = ReadFile(order.target / "a.ab");
    EXPECT_EQ(Pack(order).changed, 0u);
    EXPECT_EQ(ReadFile(order.target / "a.ab"), stored);
    EXPECT_EQ(Pack({order.source, folder / "empty", ListFile()}).changed, 0u) << "on a new build machine";
    EXPECT_EQ(ReadFile(folder / "empty/a.ab"), stored);
    Source("a.ab/a.txt", std::string(500, 'b'));
    EXPECT_EQ(Pack(order).changed, 1u);
    EXPECT_LT(fs::file_size(order.target / "a.ab"), stored.size());
}

// Another version of the encoder may write other bytes.
TEST_F(PackerTest, NewMachineTakesOverTheCompressedPicturesOfTheLastRelease) {
    Source("a.ab/bark.png", AsText(EncodePng(Image(256, 256, Color::red))));
    Source("a.ab/bark.material.json", R"({"shader": "Plain", "textures": {"_MainTex": "bark"}})");
    order.platform = "Android";
    Pack(order);
    const Bytes green = AstcPicture::Encode(Image(256, 256, Color::green));
    Repack("a.ab", [&](auto& name, Bytes file) { return name.ends_with(".astc") ? green : file; });
    EXPECT_EQ(Pack({order.source, folder / "empty", ListFile(), "Android"}).changed, 0u);
}

// Players download a picture again only if it has to look better.
TEST_F(PackerTest, PictureThatBecomesANormalMapIsCompressedMoreFinely) {
    Image bumps(256, 256);
    for (size_t i = 0; i < bumps.pixels.size(); ++i) bumps.pixels[i] = uint8_t(128 + 100 * std::sin(float(i) * 0.01f));
    Source("a.ab/bumps.png", AsText(EncodePng(bumps)));
    Source("a.ab/Rough.glsl", R"(
        #pragma shader Rough
        #pragma property texture _MainTex
        #pragma property texture _BumpMap normal
        #pragma vertex standard
        #pragma fragment
        void main() {})");
    order.platform = "Android";
    const auto packAs = [&](const char* property) {
        Source("a.ab/a.material.json",
               fmt::format(R"({{"shader": "Rough", "textures": {{"{}": "bumps"}}}})", property));
        Pack(order);
        Bundle* bundle = Open("a.ab");
        const Bytes packed = bundle->ReadFile("bumps", "texture");
        bundle->Unload(UnloadAssets::Yes);
        return packed;
    };
    const Bytes coarse = packAs("_MainTex"), fine = packAs("_BumpMap");
    EXPECT_EQ(coarse, AstcPicture::Encode(bumps));
    EXPECT_EQ(fine, AstcPicture::Encode(bumps, AstcPicture::format, true));
    EXPECT_NE(fine, coarse);
    EXPECT_EQ(packAs("_MainTex"), fine);
}

TEST_F(PackerTest, WarnsIfOlderProgramsCantReadATable) {
    Source("config/readme.txt", "All tables are packed, though empty.");
    Pack(order);
    Pack(order);
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty());
    constexpr size_t columns = 12;  // position of their number in the header
    Repack("config.ab", [](auto& name, Bytes file) {
        if (name == "rawdata/sceneconfig.bytes") ++file[columns];
        return file;
    });
    Pack(order);
    EXPECT_THAT(world.TakeComplaints(),
                ElementsAre(HasSubstr("the columns of rawdata/sceneconfig.bytes have changed")));
}

TEST_F(PackerTest, ReleasesForPhonesContainThePicturesOfMaterialsLightmapsAndAtlasesCompressed) {
    const auto picture = [&](const std::string& name, int side, const Color& color) {
        Source("a.ab/" + name, AsText(EncodePng(Image(side, side, color))));
    };
    for (const char* name : {"bark", "bumps", "noon", "night", "portrait", "heights", "speeds", "signs.atlas/star"})
        picture(fmt::format("{}.png", name), 256, Color::red);
    picture("palette.png", 16, Color::red);
    Source("a.ab/Rough.glsl", R"(
        #pragma shader Rough
        #pragma property texture _MainTex
        #pragma property texture _BumpMap normal
        #pragma property texture _Palette
        #pragma property texture _Heights black exact
        #pragma property texture _Speeds exact
        #pragma vertex standard
        #pragma fragment
        void main() {})");
    Source("a.ab/Bark.material.json", R"({"shader": "Rough", "textures": {
        "_MainTex": "bark", "_BumpMap": "bumps", "_Palette": "palette", "_Heights": "heights",
        "_Speeds": "speeds"}})");
    Source("a.ab/ShownHeights.material.json", R"({"shader": "Plain", "textures": {"_MainTex": "heights"}})");
    Source("a.ab/Yard.scene.json",
           R"({"lightmaps": {"maps": [{"color": "@noon", "direction": null}]}, "objects": []})");
    Source("a.ab/Night.data.json", R"({"R4OSupport.R4OLightmapDataScriptableObject": {
        "m_R4OLightmapData": [{"lightmapColor": "@night"}]}})");
    Source("a.ab/Dark.scene.json", R"({"lightmaps": {"maps": null}, "objects": []})");
    Source("a.ab/Dark.data.json", R"({"R4OSupport.R4OLightmapDataScriptableObject": {"m_R4OLightmapData": null}})");
    order.platform = "Android";
    Pack(order);
    EXPECT_EQ(Pack(order).changed, 0u);
    picture("bark.png", 256, Color::green);
    EXPECT_EQ(Pack(order).changed, 1u);
    Bundle* bundle = Open("a.ab");
    for (const char* exact : {"heights", "speeds", "palette", "portrait"})
        EXPECT_NO_THROW(ReadPictureSize(bundle->ReadFile(exact, "texture"))) << exact << " is still a PNG file";
    for (const char* drawn : {"bark", "bumps", "noon", "night", "signs"})
        EXPECT_TRUE(AstcPicture::Read(bundle->ReadFile(drawn, "texture"))) << drawn;
    EXPECT_EQ(DecodeImage(bundle->ReadFile("bark", "texture")).At(9, 9), Color::green);
}

TEST_F(PackerTest, PackingContinuesTheEarlierFileListOrReportsItMissing) {
    const std::string name = "assetbundleServerInfo.bytes";
    Source("a.ab/a.txt", "1");
    EXPECT_EQ(Pack(order).missingList, order.target / name);
    Source("a.ab/a.txt", "2");
    EXPECT_EQ(Pack(order).missingList, "");
    order.earlierList = order.target / name;
    order.target = folder / "another machine";
    Source("a.ab/a.txt", "3");
    EXPECT_EQ(Pack(order).missingList, "");
    EXPECT_EQ(List().topVersion(), 3);
    order.earlierList = folder / "lost";
    EXPECT_THROW(Pack(order), FileNotFound);
    WriteAtomically(order.earlierList, std::string_view("<html>404 Not Found</html>"));
    EXPECT_THAT([&] { Pack(order); }, testing::ThrowsMessage<FormatError>(testing::HasSubstr("list is damaged")));
}

// Such a release would take the place of the whole game on the content server.
TEST_F(PackerTest, WrongSourceFolderIsRefused) {
    Source("base/main.lua", "");
    Source("ui/a.ab/a.txt", "1");
    Pack(order);
    const Bytes list = ReadFile(order.target / "assetbundleServerInfo.bytes");
    for (const char* wrong : {"lost", "source/base", "source/ui"}) {
        order.source = folder / wrong;
        EXPECT_THROW(Pack(order), FileNotFound) << wrong;
    }
    EXPECT_EQ(ReadFile(order.target / "assetbundleServerInfo.bytes"), list);
}

TEST_F(PackerTest, EachReleaseGetsItsOwnVersionNumber) {
    for (const char* bundle : {"base.ab", "small.ab", "large.ab"})
        Source(fmt::format("{}/{}.txt", bundle, bundle), "1");
    Pack(order);
    const fs::path first = folder / "first";
    fs::copy(order.target, first, fs::copy_options::recursive);
    const Bytes list = ReadFile(first / "assetbundleServerInfo.bytes");
    auto topAfter = [&](const char* file, std::string_view text) {
        Source(file, text);
        const int number = Pack(order).number;
        EXPECT_EQ(number, List().topVersion());
        return number;
    };
    EXPECT_EQ(topAfter("base.ab/new.txt", "2"), 2);
    EXPECT_EQ(topAfter("small.ab/bundle.json", R"({"group": 3})"), 3);
    EXPECT_EQ(topAfter("small.ab/bundle.json", R"({"group": 3})"), 3) << "nothing has changed";
    Ship(first, folder / "program", {"base.ab"});
    EXPECT_EQ(ReadFile(first / "assetbundleServerInfo.bytes"), list)
        << "shipping a program must not change the release's list";
    const auto shipped = AssetBundleInfoList::Read(ReadFile(folder / "program/assetbundleServerInfo.bytes"), "shipped");
    EXPECT_EQ(shipped.entries().size(), 1u);
    EXPECT_EQ(shipped.topVersion(), 1);
}

TEST_F(PackerTest, MistakesInTheSourcesAreNamed) {
    auto complaint = [&](const std::string& path, std::string_view text) -> std::string {
        Source(path, text);
        try {
            Pack(order);
        } catch (const Failure& error) {
            fs::remove_all(order.source);
            return error.what();
        }
        return "none";
    };
    EXPECT_THAT(complaint("a.ab/x.template.json", R"({"children": [{"template": "@lost.ab:y"}]})"),
                "a.ab/x.template.json: there is no engine.Template \"@lost.ab:y\", at line 1, column 40");
    EXPECT_THAT(complaint("a.ab/bundle.json", R"({"main": "y"})"), HasSubstr("y"));
    EXPECT_THAT(complaint("a.ab/x.template.json", "{}}"), HasSubstr("x.template.json"));
    EXPECT_THAT(complaint("a.ab/x.template.json", R"({"children": [{"components": {"Camera": {"fieldOfVeiw": 30}}}]})"),
                HasSubstr("fieldOfVeiw"));
    EXPECT_THAT(complaint("a b.ab/x.txt", ""),
                HasSubstr("\"a b.ab\" can't be downloaded: the name of a bundle can't contain \" \""));
    EXPECT_THAT(complaint("config/rawdata/nothing.json", "[]"),
                HasSubstr("the client has no table \"config/rawdata/nothing\""));
    EXPECT_THAT(complaint("config/rawdata/sceneconfig.json", R"([{"id": 1}, {"nme": 1}])"),
                HasSubstr("row 2: there is no column \"nme\""));
    EXPECT_THAT(complaint("config/rawdata/sceneconfig.json", R"([{"id": 1.5}])"), HasSubstr("\"id\" can't be 1.5"));
    EXPECT_THAT(complaint("config/protocol/protocols.protocol", "struct 1 A\n  x Nobody\n"),
                HasSubstr("line 2: there is no type \"Nobody\""));
}

TEST_F(PackerTest, TablesOutsideOfRawdataArePackedToo) {
    Source("config/lookup/skilllookupV2.json", R"([{}, {}])");
    Pack(order);
    client::RawFile file;
    file.ReadFile(Open("config.ab")->Load<TextAsset>("lookup.skilllookupv2")->bytes());
    EXPECT_EQ(file.MaxKeys, 4);
}

TEST_F(PackerTest, FilesThatEveryStartNeedsAreAlwaysPacked) {
    Source("base/main.lua", "");
    Source("config/about.txt", "");
    Pack(order);
    client::RawFile file;
    file.ReadFile(Open("config.ab")->Load<TextAsset>("rawdata.petaiconfig")->bytes());
    EXPECT_EQ(file.EntryCount, 0);
    for (const char* name : {"actions.ab", "behavior.ab", "ballistics.ab"})
        EXPECT_TRUE(Open(name)->LoadAll<Asset>().empty());
}

TEST(AtlasTest, AtlasSpritesLieApartAndAreFoundByName) {
    Image red(10, 4, Color::red), blue(100, 30, Color::blue);
    auto assets = MakeAtlas("icons", {{"red", EncodePng(red)}, {"blue", EncodePng(blue)}},
                            R"({"blue": {"border": [1, 2, 3, 4]}})");
    auto atlas = ReadJson<AtlasData>(AsText(assets[0].bytes));
    Image whole = DecodeImage(assets[1].bytes);
    ASSERT_EQ(atlas.sprites.size(), 2u);
    EXPECT_EQ(atlas.sprites[0].name, "blue");
    EXPECT_EQ(atlas.sprites[0].border.w, 4);
    for (const SpriteData& sprite : atlas.sprites) {
        Color wanted = sprite.name == "red" ? Color::red : Color::blue;
        EXPECT_EQ(whole.At(int(sprite.rect.xMin()), int(sprite.rect.yMin())), wanted);
        EXPECT_EQ(whole.At(int(sprite.rect.xMax()) - 1, int(sprite.rect.yMax()) - 1), wanted);
        // scaled sprites blend with the pixels around them
        EXPECT_EQ(whole.At(int(sprite.rect.xMin()) - 2, int(sprite.rect.yMin()) - 2), wanted);
        EXPECT_EQ(whole.At(int(sprite.rect.xMax()) + 1, int(sprite.rect.yMax()) + 1), wanted);
        EXPECT_EQ(whole.At(int(sprite.rect.xMax()) + 2, int(sprite.rect.yMax()) + 2), Color::clear);
    }
}

}  // namespace
}  // namespace packing
