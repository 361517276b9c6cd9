// Settings written as JSON, packed, and read back by the client's own readers.
#include "tools/packing/ConfigSource.h"

#include "client/assets/bundles/AssetbundleProperty.h"
#include "client/common/PathRunner.h"
#include "client/effects/play/IdleEffectGroupData.h"
#include "client/files/DataLoader.h"
#include "client/frame/config/GamePath.h"
#include "client/scene/paths/TeleportModel.h"
#include "client/ui/sprites/SpriteConfig.h"
#include "engine/content/Bundle.h"
#include "engine/content/TextAsset.h"
#include "engine/render/Image.h"
#include "tests/engine/core/TestWorld.h"
#include "tools/packing/Packer.h"

namespace packing {
namespace {

using namespace engine;
using namespace client;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Pointee;

// Packs sources below "config" and writes the results where the client looks for loose files.
struct ConfigSourceTest : testing::Test {
    TestWorld world;
    ScratchFolder folder;

    ConfigSourceTest() {
        AddContentKinds();
        DataLoader::loadFromBundle = false;
        GamePath::writablePath = (folder / "loose").string();
    }
    ~ConfigSourceTest() {
        for (Bundle* bundle : Bundle::All()) bundle->Unload(UnloadAssets::Yes);
        DataLoader::loadFromBundle = true;
    }
    void Source(const std::string& path, std::string_view text) { WriteAtomically(folder / "source" / path, text); }
    void PackAndLay(std::initializer_list<const char*> paths) {
        Pack({.source = folder / "source", .target = folder / "out", .earlierList = {}});
        Bundle* bundle = Bundle::Open(folder / "out" / "config.ab");
        for (std::string path : paths) {
            std::string name = fs::path(path).lexically_relative("config").replace_extension().generic_string();
            std::replace(name.begin(), name.end(), '/', '.');
            WriteAtomically(fs::path(GamePath::writablePath) / path, bundle->Load<TextAsset>(name)->bytes());
        }
    }
};

TEST_F(ConfigSourceTest, PathLengthsAreComputed) {
    Source("config/setting/objpath.json",
           R"({"12": {"name": "cart", "points": [{"position": [0, 0, 0]}, {"position": [3, 0, 4], "weight": 2}]},
                                              "13": {"id": 7, "distance": 9}})");
    PackAndLay({PathInfomation::cDataPath});
    auto paths = PathInfomation::CreateFromFile(GamePath::writablePath, PathInfomation::cDataPath).value();
    EXPECT_EQ(paths[12].id, 12);
    EXPECT_EQ(paths[12].distance, 5);
    EXPECT_EQ(paths[12].points[1].weight, 2);
    EXPECT_EQ(PathRunner(paths[12], false, PathRunner::Interpolation::Linear).GetPathPosition(0.5f), Vec3(1.5f, 0, 2));
    EXPECT_EQ(paths[13].id, 7);
    EXPECT_EQ(paths[13].distance, 9);
}

TEST_F(ConfigSourceTest, TeleportPathsAreFoundByTheirScenes) {
    Source("config/setting/teleport_path.json", R"([{"srcSceneID": 1, "dstSceneID": 2, "Paths": [101, 102]},
                                                    {"srcSceneID": 1, "dstSceneID": 1, "srcAreaID": 3, "dstAreaID": 4, "Paths": [7]}])");
    TeleportModel none;
    none.InitData();
    EXPECT_EQ(none.FindTeleport_Impl(1, 2, 0, 0), nullptr);
    PackAndLay({TeleportModel::cData});
    TeleportModel model;
    model.InitData();
    EXPECT_THAT(*model.FindTeleport_Impl(1, 2, 0, 0), ElementsAre(101, 102));
    EXPECT_THAT(*model.FindTeleport_Impl(1, 1, 3, 4), ElementsAre(7));
    EXPECT_EQ(model.FindTeleport_Impl(1, 1, 4, 3), nullptr);
}

TEST_F(ConfigSourceTest, RoutesAreComputedFromTheTeleportTable) {
    // From scene 1, one teleport leads to area 5 of scene 2. Only area 6 of scene 2 leads on to scene 3, and it is
    // reached through scene 4. The last two teleports don't name all of their areas.
    Source("config/rawdata/teleportconfig.json", R"([
        {"id": 10, "fromSceneid": 1, "toSceneid": 4, "areaid": [1, 1]}, {"id": 11, "fromSceneid": 4, "toSceneid": 2, "areaid": [1, 6]},
        {"id": 12, "fromSceneid": 1, "toSceneid": 2, "areaid": [1, 5]}, {"id": 30, "fromSceneid": 2, "toSceneid": 2, "areaid": [5, 6]},
        {"id": 20, "fromSceneid": 2, "toSceneid": 3, "areaid": [6, 1]}, {"id": 40, "fromSceneid": 3, "toSceneid": 5},
        {"id": 50, "fromSceneid": 5, "toSceneid": 5, "areaid": [2]}])");
    PackAndLay({TeleportModel::cData});
    TeleportModel model;
    model.InitData();
    EXPECT_THAT(*model.FindTeleport_Impl(1, 2, 0, 0), ElementsAre(12));
    EXPECT_THAT(*model.FindTeleport_Impl(1, 3, 0, 0), ElementsAre(10, 11, 20));
    EXPECT_THAT(model.FindTeleport_Impl(1, 5, 0, 0), Pointee(ElementsAre(10, 11, 20, 40)));
    EXPECT_THAT(model.FindTeleport_Impl(5, 5, 2, 1), Pointee(ElementsAre(50)));
    EXPECT_THAT(model.FindTeleport_Impl(5, 5, 2, 0), Pointee(ElementsAre(50)));
    EXPECT_THAT(*model.FindTeleport_Impl(2, 3, 0, 0), ElementsAre(20));
    EXPECT_THAT(*model.FindTeleport_Impl(2, 2, 5, 6), ElementsAre(30));
    EXPECT_EQ(model.FindTeleport_Impl(2, 2, 6, 5), nullptr);
    EXPECT_EQ(model.FindTeleport_Impl(3, 1, 0, 0), nullptr);
}

TEST_F(ConfigSourceTest, RoutesDependOnTheAreasWhereTheyBeginAndEnd) {
    // Scene 1 has three separate areas. One can only be entered. Scene 2 has two, and the second one has a single entrance.
    // The last teleport doesn't name the area to which it leads.
    Source("config/rawdata/teleportconfig.json", R"([
        {"id": 10, "fromSceneid": 1, "toSceneid": 2, "areaid": [1, 1]}, {"id": 11, "fromSceneid": 1, "toSceneid": 2, "areaid": [2, 1]},
        {"id": 12, "fromSceneid": 2, "toSceneid": 1, "areaid": [1, 3]}, {"id": 13, "fromSceneid": 1, "toSceneid": 2, "areaid": [1, 2]},
        {"id": 14, "fromSceneid": 1, "toSceneid": 2, "areaid": [1]}])");
    PackAndLay({TeleportModel::cData});
    TeleportModel model;
    model.InitData();
    EXPECT_THAT(*model.FindTeleport_Impl(1, 2, 0, 0), ElementsAre(10));
    EXPECT_THAT(*model.FindTeleport_Impl(1, 2, 2, 0), ElementsAre(11));
    EXPECT_THAT(*model.FindTeleport_Impl(1, 2, 3, 0), testing::IsEmpty());
    EXPECT_EQ(model.FindTeleport_Impl(1, 2, 1, 0), nullptr) << "its route is that of the scene";
    EXPECT_THAT(*model.FindTeleport_Impl(1, 2, 1, 2), ElementsAre(13));
}

TEST_F(ConfigSourceTest, IdleEffectsAreAddedToTheEffectTable) {
    for (const char* effect : {"fire", "glow", "mist"}) Source(fmt::format("{}.ab/Effect.template.json", effect), "{}");
    Source("config/lookup/effectLifetime.json", R"({"fire.ab": 2500, "glow.abBig": 0})");
    Source("config/lookup/idleEffectGroupData.json", R"([
        {"name": "Sword", "effects": [{"assetbundleName": "fire.ab", "HPName": "HP_BLADE", "lifetime": 3000, "LODFlag": 5},
                                      {"assetbundleName": "glow.ab", "assetName": "Big", "HPName": "HP_HILT"}],
         "backgroundEffects": [{"assetbundleName": "mist.ab"}]},
        {"name": "Wing", "effects": [{"assetbundleName": "fire.ab", "HPName": "HP_BACK"}]}])");
    PackAndLay({IdleEffectGroupData::configPath, effectLifetime::configPath});
    RawDataIntDictionary<EffectInfo> effects;
    IdleEffectGroupData::ReadData(effects);
    const auto& sword = *IdleEffectGroupData::GetEffectIDs("Sword");
    EXPECT_EQ(sword[0].sval, "HP_BLADE");
    EXPECT_EQ(sword[0].ival, 2000000001);
    EXPECT_EQ(effects.Get(2000000001)->lifetime, 3000);
    EXPECT_EQ(int(effects.Get(2000000001)->LODFlag), 5);
    EXPECT_EQ(effects.Get(2000000002)->assetName, "Big");
    EXPECT_EQ(effects.Get(2000000002)->groupName, "Sword");
    EXPECT_THAT(*IdleEffectGroupData::GetBackgroundEffectIDs("Sword"), ElementsAre(2000000003));
    EXPECT_EQ(IdleEffectGroupData::GetEffectIDs("Wing")->at(0).ival, 2000000004);
    EXPECT_EQ(IdleEffectGroupData::GetBackgroundEffectIDs("Wing"), nullptr);
    EXPECT_EQ(effectLifetime::GetEffectLifetime(0, "fire.ab"), 2500);
    EXPECT_EQ(effectLifetime::GetEffectLifetime(0, "glow.abBig"), 0);
}

TEST_F(ConfigSourceTest, MissingSourcesGiveEmptyFiles) {
    Source("config/readme.txt", "");
    PackAndLay({PathInfomation::cDataPath, TeleportModel::cData, IdleEffectGroupData::configPath,
                AssetbundleProperty::cDataPath});
    EXPECT_TRUE(PathInfomation::CreateFromFile(GamePath::writablePath, PathInfomation::cDataPath)->empty());
    EXPECT_TRUE(TeleportModel::ReadAllPath(DataLoader::ReadData(GamePath::writablePath, TeleportModel::cData)).empty());
    EXPECT_TRUE(AssetbundleProperty::Read(DataLoader::ReadData(GamePath::writablePath, AssetbundleProperty::cDataPath))
                    .empty());
    RawDataIntDictionary<EffectInfo> effects;
    IdleEffectGroupData::ReadData(effects);
    EXPECT_EQ(effects.Data(), nullptr);
}

TEST_F(ConfigSourceTest, AtlasIsFoundByTheNameOfASprite) {
    auto picture = [&](const std::string& path) {
        WriteAtomically(folder / "source" / path, EncodePng(Image(4, 4, Color::red)));
    };
    picture("ui/common.ab/icons.atlas/star.png");
    picture("ui/common.ab/icons.atlas/honey.PNG");
    picture("ui/faces.ab/faces.atlas/smile.png");
    picture("ui/faces-lod1.ab/faces.atlas/smile.png");
    Source("config/lookup/sprite_animations.json",
           R"({"002": {"richtext_fmt": "<{0}>", "assetbundlename": "ui/faces.ab"}, "001": {}})");
    PackAndLay({SpriteConfig::spriteAtlasPath, SpriteConfig::spriteAnimationPath});
    SpriteConfig sprites;
    EXPECT_EQ(sprites.LookupSprite("star"), "");
    sprites.LoadAll();
    EXPECT_EQ(sprites.LookupSprite("star"), "ui/common.ab");
    EXPECT_EQ(sprites.LookupSprite("honey"), "ui/common.ab");
    EXPECT_EQ(sprites.LookupSprite("smile"), "ui/faces.ab");
    EXPECT_EQ(sprites.LookupSprite("moon"), "");
    EXPECT_EQ(sprites.LookupSpriteAnimation("002")->richtext_fmt, "<{0}>");
    EXPECT_EQ(sprites.LookupSpriteAnimation("003"), nullptr);

    // Each reader refuses the other's file, because the version numbers differ.
    EXPECT_FALSE(sprites.ReadSpriteAtlas(GamePath::writablePath, SpriteConfig::spriteAnimationPath));
    EXPECT_FALSE(sprites.ReadSpriteAnimation(GamePath::writablePath, SpriteConfig::spriteAtlasPath));
    EXPECT_EQ(sprites.LookupSprite("star"), "ui/common.ab") << "the old tables stay";
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("File version not match 1 0 ", "File version not match 0 1 "));

    picture("ui/faces.ab/more.atlas/star.png");
    try {
        PackAndLay({});
        FAIL();
    } catch (const DuplicateKey& error) {
        EXPECT_THAT(error.what(), HasSubstr("both ui/common.ab and ui/faces.ab have a sprite \"star\""));
    }
}

}  // namespace
}  // namespace packing
