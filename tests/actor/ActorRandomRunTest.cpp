// Requests new bodies, parts and mounts at random moments while others still load. In the end the actor must show the
// last requested models, and nothing may be leaked.
#include "client/assets/bundles/AssetBundleRef.h"
#include "engine/math/Random.h"
#include "tests/actor/ActorWorld.h"

namespace client {
namespace {

struct Wishes {
    int body = 1, mount = 0;
    std::map<eBodyParts, int> parts;
};

const std::set<std::string> broken{"body4.ab", "mount12.ab", "HP_RH3.ab", "HP_WING2.ab"};
const std::array worn{eBodyParts::HP_RH, eBodyParts::HP_LH, eBodyParts::HP_WING, eBodyParts::HP_HAIR};

void Wish(Actor& actor, Wishes& last, Random& chance) {
    switch (chance.Range(0, 4)) {
        case 0:
            return actor.LoadMainAsset(last.body = chance.Range(1, 5));
        case 1:
            return actor.Mount(last.mount = chance.Range(0, 2) * chance.Range(10, 13), false);
        default:
            const eBodyParts part = worn[size_t(chance.Range(0, int(worn.size())))];
            return actor.LoadAttachment(part, last.parts[part] = chance.Range(0, 4));
    }
}

TEST(ActorRandomRun, LastRequestedModelsAreShownAndAllBundlesReleased) {
    ActorWorld world;
    const std::string points = "HP_RH HP_LH HP_WING HP_HAIR HP_FACE";
    for (int id = 1; id <= 4; ++id) world.Body(id, fmt::format("body{}.ab", id), points);
    for (int id = 10; id <= 12; ++id) world.Body(id, fmt::format("mount{}.ab", id), "HP_MOUNT");
    for (eBodyParts part : worn) {
        const std::string& name = ActorModelConfig::GetPartName(part);
        for (int id = 1; id <= 3; ++id) world.Part(name, id, fmt::format("{}{}.ab", name, id));
    }
    world.Start();
    for (const std::string& each : broken) WriteAtomically(world.folder / "shipped" / each, std::string_view("x"));

    Actor& actor = world.NewActor();
    Wishes last;
    Random chance(5);
    actor.LoadMainAsset(1);
    for (int step = 0; step < 1000; ++step) {
        Wish(actor, last, chance);
        if (chance.Range(0, 3) == 0) world.Frames(chance.Range(1, 5));
        if (step % 100 == 99) usleep(20000);
    }
    ASSERT_TRUE(world.Settle(actor));
    ASSERT_TRUE(!actor.mountActor() || last.mount == 0 || world.Settle(*actor.mountActor()));

    // Checks that the slot shows a copy from this bundle. If the bundle can't be loaded, the slot must report an error
    // instead.
    auto expectModel = [&](const AttachmentSlot& slot, const std::string& bundle) {
        EXPECT_EQ(slot.HasError(), broken.contains(bundle)) << bundle;
        if (slot.HasError()) return;
        const Transform* original = world.pool->GetPrefab(*slot.gameObject());
        ASSERT_TRUE(original) << bundle;
        EXPECT_EQ(world.pool->GetPrefabPool(*original)->prefabPoolName, bundle);
    };
    EXPECT_EQ(actor.GetAttachmentID("BODY"), last.body);
    expectModel(*actor.GetAttachmentSlot(eBodyParts::BODY), fmt::format("body{}.ab", last.body));
    std::set<const SceneObject*> shown{actor.mainAsset()};
    for (auto [part, id] : last.parts) {
        const AttachmentSlot* slot = actor.GetAttachmentSlot(part);
        EXPECT_EQ(slot ? slot->GetConfigID() : 0, id) << ActorModelConfig::GetPartName(part);
        if (id == 0) continue;
        EXPECT_TRUE(slot->isRenderBodyReady());
        expectModel(*slot, fmt::format("{}{}.ab", ActorModelConfig::GetPartName(part), id));
        if (slot->HasError()) {
            EXPECT_FALSE(slot->gameObject());
            continue;
        }
        EXPECT_TRUE(slot->transform()->IsChildOf(actor.mainAsset()->transform()));
        shown.insert(slot->gameObject());
    }
    EXPECT_EQ(actor.hasActiveMountActor(), last.mount == 10 || last.mount == 11);
    size_t models = 0;
    for (AttachmentBehavior* each : actor.modelRoot().sceneObject().GetComponentsInChildren<AttachmentBehavior>(true))
        models += shown.contains(&each->sceneObject()) ? 1 : 100;
    EXPECT_EQ(models, shown.size()) << "each model must exist once, and no other";

    actor.OnRecycle();
    EXPECT_EQ(world.pool->Count(), 0);
    EXPECT_TRUE(world.RunUntil([&] {
        PoolManager::ForceClearDespawned(true, {});
        return AssetBundleRef::count() == 0;
    })) << "every bundle must be released with its last copy";
    for (const std::string& complaint : world.TakeComplaints())
        EXPECT_THAT(complaint, testing::ContainsRegex("body4|mount12|HP_RH3|HP_WING2|Not Exit")) << complaint;
}

}  // namespace
}  // namespace client
