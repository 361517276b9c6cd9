// A world with real bundles, pools and model tables, in which actors can load models:
//
//     ActorWorld world;
//     world.Body(1, "wolf.ab", "HP_RH HP_WING");
//     world.Part("HP_WING", 3, "wing.ab");
//     world.Start();
//     Actor& actor = world.NewActor();
//     actor.LoadMainAsset(1);
//     ASSERT_TRUE(world.RunUntil([&] { return actor.IsBodyReady(); }));
#pragma once

#include "client/actor/model/Actor.h"
#include "client/actor/model/ActorModelBuilder.h"
#include "client/assets/pools/PoolManager.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/frame/config/SceneDefault.h"
#include "engine/physics/Physics.h"
#include "tests/actor/ModelContent.h"

namespace client {

struct Wearer : Component, IActorOwner {
    bool moves = false, visible = true, loadsMounts = false;
    PoseHeightOffset offset;
    std::vector<std::string> news;  // the actor's callbacks so far: "body 1", "part HP_WING 3", "mounted", "got off"
    bool StateIsMoving() const override { return moves; }
    bool IsVisible() const override { return visible; }
    bool OnMountActorLoadMount(int, int) override { return loadsMounts; }
    void SetPosHeightOffset(const PoseHeightOffset& heightOffset) override { offset = heightOffset; }
    BOOST_DESCRIBE_CLASS(Wearer, (Component), (), (), ())
};

class ActorWorld : public BundleWorld, public ModelContent {
public:
    using ModelContent::Start;

    ActorWorld() : ModelContent(static_cast<BundleWorld&>(*this)) {
        Physics::Install(*this);
        Register<Wearer>("Wearer");
        PoolSystemLocator::Provide(std::make_shared<SpawnPoolCreatorMMORPG>());
        pool = &PoolManager::Create(PreDefinedSpawnPools::Attachments, nullptr,
                                    [](SpawnPool& made) { made.pooledAssetType = PooledAssetType::Attachment; });
    }
    ~ActorWorld() { PoolManager::DestroyAll(); }

    SpawnPool* pool;

    Actor& NewActor() {
        Wearer& owner = SceneObject::Create("Hero").AddComponent<Wearer>();
        Actor& actor = owner.sceneObject().AddComponent<Actor>();
        actor.SetOwner(owner);
        actor.SetBodyLoadCallback(
            [&owner](AttachmentSlot& slot, bool) { owner.news.push_back(fmt::format("body {}", slot.GetConfigID())); },
            [&owner](AttachmentSlot& slot, bool) {
                owner.news.push_back(fmt::format("part {} {}", slot.bodyPartName, slot.GetConfigID()));
            });
        return actor;
    }
    static Wearer& OwnerOf(Actor& actor) { return *actor.GetComponent<Wearer>(); }

    // Runs frames until the actor has no load in progress.
    bool Settle(const Actor& actor) {
        return RunUntil([&] {
            bool loads = !actor.IsBodyReady();
            actor.actorModelBuilder()->ForeachAttachment([&](AttachmentSlot& slot) { loads |= slot.isLoading(); });
            return !loads;
        });
    }
};

}  // namespace client
