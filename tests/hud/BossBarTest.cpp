// The health bar of a boss, which consists of several slices.
#include "client/frame/MsgDispatcher.h"
#include "client/gui/kit/CSGUIWidgetBase.h"
#include "client/hud/boss/CSGUIBossHPBar.h"
#include "client/script/EngineClasses.h"
#include "engine/lua/ScriptOffers.h"
#include "engine/lua/ScriptState.h"
#include "tests/hud/HUDStage.h"

namespace client {
namespace {

struct BossBarTest : testing::Test, HUDStage {
    CSGUIBossHPBar* bar;
    std::vector<std::string> counts;

    BossBarTest() {
        bar =
            &SceneObject::Create("boss", &canvas->transform()).AddComponent<CSGUIBossHPBar>([&](CSGUIBossHPBar& made) {
                for (Ref<Slider>* each : {&made.m_Top, &made.m_Slow, &made.m_Bottom}) {
                    SceneObject& slider = SceneObject::Create("slider", &canvas->transform());
                    *each = &slider.AddComponent<Slider>([&](Slider& it) {
                        UIImage& fill = SceneObject::Create("fill", &slider.transform()).AddComponent<UIImage>();
                        it.fillRect = &fill.rectTransform();
                    });
                }
                for (const char* name : {"red", "green", "blue"}) {
                    made.progressBarSprite.push_back(Sprite::Make(&Texture::white()));
                    made.progressBarSprite.back()->SetName(name);
                }
                made.m_ShakeRoot = &RectTransform::Of(made.sceneObject());
            });
        bar->m_OnCountChange.Add([this](const std::string& count) { counts.push_back(count); });
    }
    static std::string Color(const Slider& slider) {
        return slider.fillRect->GetComponent<UIImage>()->overrideSprite()->name();
    }
};

TEST_F(BossBarTest, SlicesEmptyOneAfterTheOther) {
    bar->InitValue(995'000, 1'000'000, 100);
    EXPECT_EQ(counts.back(), "x100");
    EXPECT_NEAR(bar->m_Top->value(), 0.5f, 1e-4f);
    const std::string behind = Color(*bar->m_Bottom);
    bar->InitValue(990'000, 1'000'000, 100);
    EXPECT_EQ(counts.back(), "x99");
    EXPECT_EQ(bar->m_Top->value(), 1);
    EXPECT_EQ(Color(*bar->m_Top), behind) << "the next slice must move up";
    bar->InitValue(550, 1100, 30);
    EXPECT_EQ(bar->m_Top->value(), 1) << "half of the slices are left, and the upper one is full";
    bar->InitValue(3, 0, 0);
    EXPECT_EQ(counts.back(), "x0");
    EXPECT_EQ(bar->m_Top->value(), 0);
}

TEST_F(BossBarTest, HardHitsEmptyTheBarFaster) {
    bar->InitValue(1'000'000, 1'000'000, 100);
    bar->SetValue(500'000, 1'000'000, false, 0, false);
    Pass(1);
    EXPECT_NEAR(bar->HpCount(), 75, 2);
    Pass(1.2f);
    EXPECT_EQ(bar->HpCount(), 50);
    // In each frame the bar changes by less than one point of health. These changes must add up.
    bar->InitValue(1000, 1000, 100);
    bar->SetValue(990, 1000, false, 0, false);
    for (int i = 0; i < 60; ++i) world.Frame(1 / 60.0f);
    EXPECT_EQ(bar->HpCount(), 99);
}

TEST_F(BossBarTest, HitsShakeTheBarAroundItsPosition) {
    bar->InitValue(10, 10, 2);
    bar->transform().SetLocalPosition({0, 200, 0});  // The window slides in.
    const Vec3 rest = bar->transform().localPosition();
    MsgDispatcher::SendMessage(GlobalEventType::UIBOSSHP_IsShock);
    Pass(0.05f);
    world.Frame(0.02f);
    EXPECT_NE(bar->transform().localPosition(), rest);
    // The window is hidden by moving it away.
    bar->transform().SetLocalPosition(bar->transform().localPosition() + Vec3{10000, 0, 0});
    bar->TestShake();
    Pass(0.3f);
    EXPECT_NEAR(Distance(bar->transform().localPosition(), rest), 10000, 1e-2f);
}

TEST_F(BossBarTest, ScriptsSetTheBarThroughItsWidget) {
    ScriptState scripts;
    BindEngineClasses();
    for (ScriptOffer bind : ScriptOffers()) bind();
    scripts.Set("widget", &bar->sceneObject().AddComponent<CSGUIWidgetBase>(
                              [&](CSGUIWidgetBase& made) { made.ChildTransformArray = {&bar->transform()}; }));
    scripts.Run("widget:SetChildBossHPBar(0, 80, 100, 10)");
    EXPECT_EQ(bar->HpCount(), 8);
    scripts.Run("widget:SetChildBossHPBar(0, 20, 100, false, 0)");
    EXPECT_EQ(bar->HpCount(), 8);
    Pass(3);
    EXPECT_EQ(bar->HpCount(), 2);
}

}  // namespace
}  // namespace client
