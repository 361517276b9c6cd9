#include "client/effects/play/EffectSystemLocator.h"
#include "client/gamestate/GameUtilityControl.h"
#include "client/gamestate/models/GameConfigLoader.h"
#include "client/script/LuaHelper.h"
#include "engine/core/Time.h"
#include "tests/entity/ServerWorld.h"

namespace client {

TEST(ServerTimeTest, ServerTimeIsRequestedOnEntryAndResetOnLeaving) {
    ServerWorld world;
    GameUtilityControl& clock = GameUtilityControl::Instance();
    clock.StartupApplication();
    clock.EnterGameState();
    EXPECT_THAT(world.Heard(1), testing::ElementsAre("26.5 "));
    Time::SetRealTime(100);
    world.Receive(26, 8, uint32_t(1'000'000), uint32_t(0));
    Time::SetRealTime(102.7);
    EXPECT_EQ(GameUtilityControl::GetServerTimeInSecond(), 1'000'002u);
    EXPECT_EQ(GameUtilityControl::GetCoolDownTime(1'000'010), 8);
    EXPECT_EQ(GameUtilityControl::GetCoolDownTime(999'990), 0);
    EXPECT_EQ(LuaHelper::GetServerDiffTime(1'000'010), 12);
    EXPECT_EQ(LuaHelper::GetServerDateTimeInSecond(), 1'000'000u)
        << "the date must not follow the corrected server time";
    EXPECT_EQ(GameUtilityControl::GetServerTime().Text(), "2010/01/12 13:46:40");
    clock.LeaveGameState();
    EXPECT_EQ(GameUtilityControl::GetServerTimeInSecond(), 102u);
    EXPECT_EQ(GameUtilityControl::GetPassDateTime(), 0);
    EXPECT_GT(GameUtilityControl::GetServerTime(), DateTime::Of(2024, 1, 1));
    Time::SetRealTime(std::nullopt);
}

TEST(GameConfigLoaderTest, GameTablesArePreloadedOnePerFrame) {
    struct Effects : IEffectManager {
        int asked = 0;
        const EffectInfo* GetEffectInfo(int) override {
            ++asked;
            return nullptr;
        }
    };
    TestWorld world;
    auto effects = std::make_shared<Effects>();
    auto usual = std::exchange(EffectSystemLocator::effectManager, effects);
    GameConfigLoader::PreloadGameConfig();
    world.Frames(10);
    EXPECT_EQ(effects->asked, 0);
    world.Frame(0.02f);
    EXPECT_EQ(effects->asked, 1) << "the twelfth table must be read now";
    world.Frames(3);
    world.TakeComplaints();  // Discards the warnings about missing tables.
    EffectSystemLocator::effectManager = usual;
}

}  // namespace client
