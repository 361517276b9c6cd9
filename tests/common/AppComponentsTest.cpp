#include "client/common/components/AppComponents.h"
#include "client/common/components/Preload.h"

#include "client/common/CommonTypes.h"
#include "client/frame/base/Utility.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/EditorProjectPrefs.h"
#include "client/frame/config/GamePath.h"
#include "engine/files/Files.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

struct AppComponentsTest : testing::Test {
    TestWorld world;
    ScratchFolder folder;
    AppComponentsTest() {
        RegisterCommonTypes();
        AppDataModel::Reset();
        GamePath::cachePath = folder.path().string();
    }
    ~AppComponentsTest() { AppDataModel::Reset(); }
};

TEST_F(AppComponentsTest, ConfigurationAndApiLevelActivateObjects) {
    auto isOn = [](int supportedLevel) {
        SceneObject& target = SceneObject::Create("target");
        SceneObject::Create("switch").AddComponent<EnableGameObjectByApiLevel>([&](auto& made) {
            made.targetGameObjects = {&target};
            made.supportedAPILevel = supportedLevel;
        });
        return target.activeSelf();
    };
    EXPECT_TRUE(isOn(99)) << "without a configuration, as in a preview, the object must stay active";
    AppDataModel::SetAppConfig(PropertiesReader::Load("shop: false"));
    AppDataModel::SetVersionJsonByKey(AppDataModel::API_LEVEL, 25);
    EXPECT_TRUE(isOn(25));
    EXPECT_FALSE(isOn(26));

    SceneObject &shop = SceneObject::Create("shop"), &bag = SceneObject::Create("bag");
    for (SceneObject* each : {&shop, &bag})
        each->AddComponent<ActiveIfAppConfig>([&](auto& made) {
            made.key = each->name();
            made.defaultValue = true;
        });
    world.Frame(0.1f);
    EXPECT_FALSE(shop.activeSelf());
    EXPECT_TRUE(bag.activeSelf());
}

TEST_F(AppComponentsTest, EditorPreferencesAreSavedOnEachChange) {
    const fs::path before = fs::current_path();
    fs::current_path(folder.path());
    WriteAtomically(EditorProjectPrefs::s_Path, R"({"volume":0.5})");
    EditorProjectPrefs::SetInt("scene", 3);
    EditorProjectPrefs::SetBool("mute", true);
    EXPECT_EQ(EditorProjectPrefs::GetFloat("volume"), 0.5f);
    EXPECT_EQ(EditorProjectPrefs::GetString("name", "none"), "none");
    const std::string written = ReadTextFile(EditorProjectPrefs::s_Path);
    fs::current_path(before);
    EXPECT_THAT(written, testing::AllOf(testing::HasSubstr(R"("scene":3)"), testing::HasSubstr(R"("mute":true)"),
                                        testing::HasSubstr(R"("volume")")));
}

TEST_F(AppComponentsTest, UnreadableFolderSettingsAreReplacedByDefaults) {
    const std::string path = (folder / "folders.json").string();
    WriteAtomically(path, R"({"writablePath":"Mine","logPath":"Logs","cachePath":"C"})");
    EXPECT_EQ(ProjectExtensionSettings::LoadOrCreateIfNoExit(path).logPath, "Logs");
    WriteAtomically(path, "{broken");
    EXPECT_EQ(ProjectExtensionSettings::LoadOrCreateIfNoExit(path).cachePath, "Cache");
    EXPECT_EQ(world.TakeComplaints().size(), 1u);
    EXPECT_EQ(ProjectExtensionSettings::LoadOrCreateIfNoExit(path).writablePath, "LocalFile")
        << "the defaults must have been written to the file";
}

TEST(Preload, PreloadCreatesOneCopyPerFrameNamedLikeItsTemplate) {
    TestWorld world;
    RegisterCommonTypes();
    SceneObject &a = SceneObject::Create("a"), &b = SceneObject::Create("b");
    Transform& owner = SceneObject::Create("owner").transform();
    owner.sceneObject().AddComponent<Preload>([&](Preload& made) { made.prefabs = {&a, &b}; });
    world.Frame(0.1f);
    EXPECT_EQ(owner.childCount(), 0);
    world.Frame(0.1f);
    EXPECT_EQ(owner.childCount(), 1);
    world.Frame(0.1f);
    ASSERT_EQ(owner.childCount(), 2);
    EXPECT_EQ(Utility::GetNodePathTree(owner.Child(1), "/"), "owner/b");
    EXPECT_EQ(Utility::GetNodePathTree(owner.Child(1), "/", &owner.Child(1)), "b");
}

}  // namespace client
