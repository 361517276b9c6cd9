#include "client/entity/hudrules/HUDHelpers.h"

#include "client/frame/config/OptionInterface.h"
#include "client/hud/IHUDTextCanvas.h"
#include "tests/engine/core/TestWorld.h"
#include "tests/entity/StandInCreature.h"

namespace client {

struct TextCanvas : Component, IHUDTextCanvas {
    std::vector<std::string> texts;
    void SpawnSpriteText(int which, const Vec3& at, const std::string& text, const Vec3&, int parentIndex) override {
        texts.push_back(fmt::format("{} {} at {} {} {} under {}", which, text, at.x, at.y, at.z, parentIndex));
    }
    BOOST_DESCRIBE_CLASS(TextCanvas, (Component), (), (), ())
};

TEST(HUDHelpers, FloatingTextsAppearAboveTheirCreature) {
    TestWorld world;
    Register<TextCanvas>("TextCanvas");
    Register<HUDHelpersTester>("HUDHelpersTester");
    auto& wolf = StandInCreature::Create("wolf");
    wolf.transform().SetPosition({2, 1, 4});
    HUDHelpers::SimpleFloatTextEntity(3, wolf, "nobody sees it", {}, 1);

    auto& canvas = SceneObject::Create("canvas").AddComponent<TextCanvas>();
    IHUDTextCanvas::SetInstance(&canvas);
    OptionInterface::FloatTextYOffset = 1.5f;
    HUDHelpers::SimpleFloatTextEntity(3, wolf, "12", {}, 1);
    OptionInterface::FloatTextYOffset = 0;
    auto& tester = wolf.sceneObject().AddComponent<HUDHelpersTester>();
    tester.Test();
    world.Frames(2, 0.4f);
    tester.Test();
    world.Frames(6, 0.4f);
    EXPECT_THAT(canvas.texts, testing::ElementsAre("3 12 at 2 4.5 4 under 1", "0 123456 at 2 3 4 under 0",
                                                   "0 123456 at 2 3 4 under 0"));
}

}  // namespace client
