#include "client/frame/config/SceneDefault.h"

#include <gtest/gtest.h>

namespace client {
namespace {

TEST(SceneDefault, MasksAreBuiltFromLayerNames) {
    SceneDefault::DeclareNames();
    EXPECT_EQ(SceneDefault::SCENE_INVISIBLE_MASK(), 0) << "before the start";
    EXPECT_EQ(SceneDefault::TOUCHMASK(), 1 << 7 | 1 << 9 | 1 << 10);
    SceneDefault::Initialize();
    EXPECT_EQ(SceneDefault::SCENE_INVISIBLE_MASK(), 1 << 6 | 0x3f << 22);
    EXPECT_TRUE(SceneDefault::Is3DGUILayer(27));
    EXPECT_FALSE(SceneDefault::Is3DGUILayer(SceneDefault::LAYER_ACTOR));
    EXPECT_EQ(SceneDefault::LAYER_NAV, 9);
}

}  // namespace
}  // namespace client
