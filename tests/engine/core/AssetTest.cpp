#include "engine/core/Asset.h"

#include "TestWorld.h"

namespace engine {
namespace {

int living = 0;
struct Paint : Asset {
    Paint() { ++living; }
    ~Paint() override { --living; }
};

TEST(AssetTest, AssetLivesUntilItsLastStrongReferenceOrItsDestruction) {
    TestWorld world;
    Strong<Paint> red = MakeAsset<Paint>();
    Strong<Asset> same = red;
    Ref<Paint> glance = red.get();
    red = nullptr;
    EXPECT_TRUE(glance);
    DestroyImmediate(*same);
    EXPECT_FALSE(glance);
    EXPECT_FALSE(same);
    EXPECT_THROW(same->name(), MissingObject);
    EXPECT_EQ(living, 1);
    same = nullptr;
    EXPECT_EQ(living, 0);
}

}  // namespace
}  // namespace engine
