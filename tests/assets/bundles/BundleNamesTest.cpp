/*
 * Checks how a quality level selects a variant of a bundle, and how a stored property list decides
 * which bundles are preloaded and retained. The first test gives sets of names to one
 * AssetBundleNameLOD and asks for each level. The second turns a list into bytes and back, then
 * lets a startup read the same bytes from a file and looks up the effect in the shared reference
 * manager.
 */
#include "client/assets/bundles/AssetBundleNameLOD.h"
#include "client/assets/bundles/AssetBundleNameReferenceManager.h"
#include "client/assets/bundles/AssetbundleProperty.h"
#include "client/files/DataLoader.h"
#include "client/frame/config/GamePath.h"
#include "engine/files/Files.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(AssetBundleNameLOD, ClosestExistingQualityVariantIsChosen) {
    TestWorld world;
    AssetBundleNameLOD lod;
    EXPECT_EQ(lod.GetAssetBundleNameLOD("t.ab", 3), "t.ab");
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("info NOT found : t.ab")));
    struct Case {
        const char* variants;
        const char* chosen[4];  // the expected bundle for each quality level, highest first
    };
    // A missing variant is replaced by the next one of lower quality, or else by the lowest that
    // exists. With "13", level 1 asks for lod2 and gets t-lod3.ab; with "2", level 0 asks for lod3
    // and gets t-lod2.ab.
    for (Case c : std::initializer_list<Case>{{"", {"t.ab", "t.ab", "t.ab", "t.ab"}},
                                              {"2", {"t.ab", "t-lod2.ab", "t-lod2.ab", "t-lod2.ab"}},
                                              {"13", {"t.ab", "t-lod1.ab", "t-lod3.ab", "t-lod3.ab"}},
                                              {"123", {"t.ab", "t-lod1.ab", "t-lod2.ab", "t-lod3.ab"}}}) {
        std::vector<std::string> names{"t.ab"};
        for (const char* variant = c.variants; *variant; ++variant)
            names.push_back(fmt::format("t-lod{}.ab", *variant));
        // Must replace the names of the previous case: a leftover t-lod2.ab would spoil the case
        // "13".
        lod.Initialize(names);
        for (int distance = 0; distance < 4; ++distance)
            EXPECT_EQ(lod.GetAssetBundleNameLOD("t.ab", 3 - distance), c.chosen[distance])
                << c.variants << " " << distance;
        EXPECT_EQ(lod.GetAllVariants("t.ab"), names);
    }
    // The object still holds the names of the last case, "123". For level -1 the three lookups
    // differ: the base bundle, the lowest variant, or no bundle.
    EXPECT_EQ(lod.GetAssetBundleNameLOD("t.ab", -1), "t.ab");
    EXPECT_EQ(lod.GetMaterialAssetBundleNameLOD("t.ab", -1), "t-lod3.ab");
    EXPECT_EQ(lod.GetEffectAssetBundleNameLOD("t.ab", -1), "");
    EXPECT_EQ(lod.GetAssetBundleNameLOD("t.ab", AssetBundleNameLOD::MAX_QUALITY), "t.ab");
    EXPECT_EQ(lod.GetAssetBundleNameLOD("t.ab", 5), "t.ab");
    // Level -1 must pass silently; the one complaint belongs to level 5, since 3 - 5 is -2.
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("LOD out of bound (1 - GetQualityLevel())=-2")));
}

TEST(AssetbundleProperty, BundlePropertiesMarkStaticAndPreloadedBundles) {
    AssetbundleProperty::List list{{.abname = "font.ab", .bootLoad = true, .isStatic = true, .important = true},
                                   {.abname = "hud.ab",
                                    .assetName = "Hud",
                                    .bootLoad = true,
                                    .bootRoot = "UI/Root",
                                    .type = AssetbundleProp::eType::GameObject},
                                   {.abname = "later.ab", .important = true}};
    Bytes bytes = AssetbundleProperty::Write(list);
    EXPECT_EQ(AssetbundleProperty::Read(bytes), list);
    // Cuts the data at every possible length, so a reader that runs past the end is noticed.
    for (size_t length = 0; length < bytes.size(); ++length)
        EXPECT_THROW(AssetbundleProperty::Read(ByteView(bytes).first(length)), Failure) << length;
    EXPECT_THROW(AssetbundleProperty::Read(AssetbundleProperty::Write({list[0], list[0]})), DuplicateKey);

    ScratchFolder folder;
    GamePath::writablePath = folder.path().string();
    WriteAtomically(folder / AssetbundleProperty::cDataPath, bytes);
    // With this switch off, the startup reads the file written above. The switch is static, so it
    // is turned on again right afterwards.
    DataLoader::loadFromBundle = false;
    AssetbundleProperty property;
    property.StartupApplication();
    DataLoader::loadFromBundle = true;
    // Preloading depends on bootLoad, and `important` just selects the list. That is why later.ab,
    // which is important but lacks bootLoad, is in neither.
    EXPECT_THAT(property.ImportentAssetBundlePreloadList, ElementsAre(list[0]));
    EXPECT_THAT(property.GeneralAssetBundlePreloadList, ElementsAre(list[1]));
    EXPECT_TRUE(AssetbundleProperty::IsAssetbundleStatic("font.ab"));
    EXPECT_TRUE(AssetBundleNameReferenceManager::Instance().IsRetained("font.ab"));
    EXPECT_FALSE(AssetBundleNameReferenceManager::Instance().IsRetained("hud.ab"));
    AssetbundleProperty::MarkAssetBundleStatic("hud.ab");  // Scripts mark bundles like this.
    EXPECT_TRUE(AssetBundleNameReferenceManager::Instance().IsRetained("hud.ab"));
    AssetbundleProperty::UnMarkAssetBundleStatic("hud.ab");
    EXPECT_FALSE(AssetBundleNameReferenceManager::Instance().IsRetained("hud.ab"));
}

}  // namespace
}  // namespace client
