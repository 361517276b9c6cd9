#include "client/frame/config/SceneDefault.h"

#include "engine/lua/ScriptClass.h"
#include "engine/lua/ScriptState.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

TEST(SceneDefault, MasksComeFromTheLayersNames) {
    SceneDefault::DeclareNames();
    EXPECT_EQ(SceneDefault::SCENE_INVISIBLE_MASK(), 0) << "before the start";
    EXPECT_EQ(SceneDefault::TOUCHMASK(), 1 << 7 | 1 << 9 | 1 << 10);
    SceneDefault::Initialize();
    EXPECT_EQ(SceneDefault::SCENE_INVISIBLE_MASK(), 1 << 6 | 0x3f << 22);
    EXPECT_TRUE(SceneDefault::Is3DGUILayer(27));
    EXPECT_FALSE(SceneDefault::Is3DGUILayer(SceneDefault::LAYER_ACTOR));
    EXPECT_EQ(SceneDefault::LAYER_NAV, 9);

    TestWorld world;
    ScriptState scripts;
    BindClass<SceneDefault>("SceneDefault");
    scripts.Run("function Mask() return SceneDefault.LAYER_ACTOR + SceneDefault.TOUCHMASK() end");
    EXPECT_EQ(scripts.Function("Mask").Call<int>(), 10 + (1 << 7 | 1 << 9 | 1 << 10));
}

}  // namespace
}  // namespace client
