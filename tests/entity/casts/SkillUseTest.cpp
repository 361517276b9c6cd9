// What follows a request to use a skill: the cast, or a walk into the range of the target.
#include "client/entity/casts/SkillEvents.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/script_api/SkillInterface.h"
#include "client/script_api/game/GameTargets.h"
#include "tests/entity/SkillWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct SkillUseTest : testing::Test {
    SkillWorld world;
    Fighter& hero = *world.fighter;

    SkillUseTest() {
        hero.usable->enabled = true;
        hero.usable->ID = 7;
        hero.usable->Level = 1;
        hero.usable->CDTime = 2;
    }
    std::vector<std::string> Use(const Creature* target) {
        hero.SetCurrentTarget(const_cast<Creature*>(target), false);
        SkillControl::PlayerUseSkillSlot(*hero.usable, hero);
        return hero.TakeDone();
    }
};

TEST_F(SkillUseTest, CasterApproachesATargetThatIsTooFarAway) {
    world.Skill(7);
    const Creature &near = world.Wolf({36, 0, 32}), &far = world.Wolf({45, 0, 32});
    EXPECT_THAT(Use(&near), ElementsAre("casts"));
    EXPECT_THAT(Use(&far), ElementsAre("seek_and_chase"));
    hero.canDash = true;
    EXPECT_THAT(Use(&far), ElementsAre("dart"));
    hero.canDash = hero.canChase = false;
    EXPECT_THAT(Use(&far), ElementsAre("casts"));
    EXPECT_THAT(Use(nullptr), ElementsAre("casts"));
    SkillModel::GetSkill(7)->needTarget = 2;
    EXPECT_THAT(Use(&far), IsEmpty());
    EXPECT_THAT(Use(nullptr), IsEmpty());
}

TEST_F(SkillUseTest, HealingSkillDoesNotTargetEnemies) {
    world.Skill(7, [](skillconfig& skill, skillaction&) { skill.AITags = {10}; });
    hero.canChase = false;
    Use(&world.Wolf({33, 0, 32}));
    EXPECT_EQ(hero.CurrentTarget(), nullptr);
}

TEST_F(SkillUseTest, SkillListFromTheServerIsApplied) {
    skillconfig& skill = world.Skill(7);
    const std::shared_ptr<SkillUsage> made = SkillControl::CreateSkillUsage(skill);
    EXPECT_EQ(made->ID, 7);
    EXPECT_EQ(made->AICastAndAffectDistance, 5);
    EXPECT_FLOAT_EQ(SkillControl::GetSkillCD(skill, 0), 2.1f);
    EXPECT_EQ(SkillControl::GetSkillCD(skill, 1), 0);
    EXPECT_THROW(SkillControl::UpdateEntitySkill(hero, {1, 7, 1}), OutOfRange);
    EXPECT_EQ(SkillControl::UpdateEntitySkill(hero, {9, 7, 1, 0, 0, 1, 0, 0, 0}), nullptr);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("skill.id = 7 is missing in config"));
    const std::shared_ptr<SkillUsage> usage = SkillInterface::UpdateEntitySkill(&hero, {1, 7, 1, 0, 0, 1, 0, 4, 0});
    ASSERT_TRUE(usage) << "scripts must get the skill that they have set up";
    EXPECT_EQ(usage->group, 4);
    const auto leavesHalfASecond = [&] {
        const double now = Time::exactUnscaledTime();
        return usage->IsInCoolDown(now + 0.4) && !usage->IsInCoolDown(now + 0.7);
    };
    for (int cooldown : {0, 2000}) {  // With 0, the cool-down of the skill's table row applies.
        SkillInterface::UpdateEntitySkill(&hero, {1, 7, 1, 500, 0, 1, 0, 4, 0, cooldown});
        EXPECT_TRUE(leavesHalfASecond()) << cooldown;
    }
    usage->LastUseTime = 0;
    EXPECT_EQ(GameTargets::UpdateEntitySkill(hero, {2, 7, 1, 500, 0, 1, 0, 4, 0}), usage);
    EXPECT_TRUE(leavesHalfASecond()) << "must also work through SkillUsage";
    EXPECT_THROW(GameTargets::UpdateEntitySkill(hero, {5, 7, 1, 500, 0, 1, 0, 4, 0}), BadArgument);
    EXPECT_EQ(GameTargets::UpdateEntitySkill(hero, {5, 7, 1, 0, 0, 1, 0, 4, 0}), nullptr);
    EXPECT_EQ(SkillInterface::UpdateEntitySkill(nullptr, {1, 7, 1, 0, 0, 1, 0, 4, 0}), nullptr);
}

TEST_F(SkillUseTest, ServerAcceptsOrRefusesThePlayersSkills) {
    world.Skill(7);
    world.Skill(8, [](skillconfig& skill, skillaction&) { skill.triggeredSkillBehavior = 2; });
    std::vector<int> answers;
    SkillEvents::PlayerUserSkillResponseCallback = [&](int, int code) {
        answers.push_back(code);
        throw Failure("a script");  // An error in a listener must not affect the cast.
    };
    auto answer = [&](uint16_t skill, uint16_t code) {
        world.Tell(2, [&](NetPacket& packet) {
            packet.WriteUShort(skill);
            packet.WriteUShort(code);
        });
        return hero.TakeDone();
    };
    EXPECT_THAT(answer(7, SkillControl::usErrSucc), ElementsAre("accepted"));
    EXPECT_THAT(answer(7, SkillControl::usErrMainActionTarget), ElementsAre("accepted"));
    ASSERT_TRUE(hero.skills().CommandServerSkill(7, 1, 0, -1, -1, 0, 0));
    EXPECT_THAT(answer(7, SkillControl::usErrCd), ElementsAre("refused"));
    EXPECT_EQ(hero.RunningSkillCommand(), nullptr);
    EXPECT_THAT(answer(8, SkillControl::usErrSucc), IsEmpty());
    EXPECT_NE(hero.RunningSkillCommand(), nullptr);
    EXPECT_THAT(answers, ElementsAre(0, 12, 1, 0));
    EXPECT_EQ(world.TakeComplaints().size(), 4u);
    SkillEvents::PlayerUserSkillResponseCallback = nullptr;
}

}  // namespace
}  // namespace client
