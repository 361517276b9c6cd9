#include "tests/actor/ActorWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

struct ActorTest : testing::Test {
    ActorWorld world;
};

std::string ParentOf(const AttachmentSlot* slot) {
    return slot && slot->transform() ? slot->transform()->parent()->name() : "none";
}

TEST_F(ActorTest, PartsWaitForTheBodyAndComeInTheirOrder) {
    world.Body(1, "wolf.ab", "HP_RH HP_WING HP_HAIR");
    world.Part("HP_RH", 1, "sword.ab");
    world.Part("HP_WING", 3, "wing.ab");
    world.Part("HP_HAIR", 1, "hair.ab");
    world.Start();
    Actor& actor = world.NewActor();
    actor.LoadMainAsset(1);
    actor.LoadAttachment(eBodyParts::HP_RH, 99);  // isn't there: the first one comes
    actor.LoadAttachment(eBodyParts::HP_WING, 3);
    actor.LoadAttachment(eBodyParts::HP_HAIR, 1);
    actor.LoadAttachment(eBodyParts::HP_HAIR, 0);
    EXPECT_FALSE(actor.IsBodyReady()) << "no load ends inside the call that began it";
    ASSERT_TRUE(world.Settle(actor));
    EXPECT_THAT(world.OwnerOf(actor).news, UnorderedElementsAre("body 1", "part HP_WING 3", "part HP_RH 1"));
    std::vector<std::string> asked;
    for (auto& [key, slot] : actor.actorModelBuilder()->attachmentPartSlots()) asked.push_back(key);
    EXPECT_THAT(asked, ElementsAre("HP_WING", "HP_RH")) << "the highest first";
    EXPECT_EQ(ParentOf(actor.GetAttachmentSlot(eBodyParts::HP_WING)), "HP_WING");
    EXPECT_EQ(ParentOf(actor.GetAttachmentSlot(eBodyParts::HP_RH)), "HP_RH");
    EXPECT_FALSE(actor.GetAttachmentSlot(eBodyParts::HP_HAIR));

    actor.LoadMainAsset(77);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("LoadMainAsset No Config Defined :77"));
    EXPECT_TRUE(actor.IsBodyReady()) << "body 1 in its place, which is there";
}

}  // namespace
}  // namespace client
