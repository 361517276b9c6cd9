/*
 * Checks what a pointer to a creature answers while the creature exists and after it is gone, and
 * when an effect receives the data of a creature's model. While the creature is there, CreaturePtr
 * passes questions on to it. After Clean, or after the creature was destroyed, it answers with
 * defaults, so holders of the pointer need not be told.
 */
#include "client/entity/creature/CreaturePtr.h"

#include "client/entity/creature/ExtendUtils.h"
#include "tests/engine/core/TestWorld.h"
#include "tests/entity/StandInCreature.h"

namespace client {

TEST(CreaturePtr, PointerReturnsDefaultsWhenItsCreatureIsGone) {
    TestWorld world;
    auto& wolf = StandInCreature::Create("wolf");
    wolf.number = 77;
    auto pointer = std::make_shared<CreaturePtr>(&wolf);
    // The pointer stores this type, but the living creature's own type, 1, takes precedence. The
    // stored 5 shows only after Clean.
    pointer->SetEntityType(5);
    std::shared_ptr<IGameEntityPtr> forEffects = pointer;
    EXPECT_EQ(forEffects->handle(), 77);
    EXPECT_EQ(pointer->entityType(), 1) << "must return the creature's own type";
    EXPECT_TRUE(forEffects->IsInHitMassRadius({0.5f, 0, 0}));
    EXPECT_EQ(pointer->cachedTransform(), &wolf.transform());

    pointer->Clean();
    EXPECT_EQ(forEffects->handle(), 0);
    EXPECT_EQ(pointer->entityType(), 5) << "the type must still be known";
    EXPECT_FALSE(forEffects->IsInHitMassRadius({0.5f, 0, 0}));
    // A missing handle can be answered with 0, but there is no such neutral value for a position,
    // so this call throws.
    EXPECT_THROW(forEffects->hitMassCenter(), MissingObject);
    EXPECT_EQ(CreaturePtr::emptyptr()->entityType(), -1);
    EXPECT_FALSE(CreaturePtr::emptyptr()->IsVaild());
}

// The creature is destroyed without clearing its pointer.
TEST(CreaturePtr, PointerIsInvalidAfterItsCreatureIsDestroyed) {
    TestWorld world;
    auto& wolf = StandInCreature::Create("wolf");
    // Copied beforehand, because wolf is a dangling reference once its object has been destroyed.
    const int id = wolf.objectLookupID;
    CreaturePtr pointer(&wolf);
    ICreature* found = nullptr;
    EXPECT_TRUE(ICreature::sLookup().Get(id, found));
    EXPECT_EQ(found, &wolf);
    // Nobody calls Clean here, so the pointer has to notice by itself that its creature no longer
    // exists. The lookup by id must lose its entry as well.
    DestroyImmediate(wolf.sceneObject());
    EXPECT_EQ(pointer.handle(), 0);
    EXPECT_FALSE(pointer.IsVaildSafe());
    EXPECT_FALSE(ICreature::sLookup().Get(id, found));
}

TEST(ExtendUtils, EffectsGetModelDataOnceTheModelExists) {
    TestWorld world;
    // Does nothing useful; the test compares only which object the effect receives.
    struct Builder : IAddonEnableData {
        bool GetHardPoint(const std::string&, Transform*&, bool, bool) override { return false; }
        Renderer* targetMainRenderer() const override { return nullptr; }
    };
    // Hands out its builder even before the model is built, so that hasActor alone decides whether
    // the data is passed on.
    struct Body : ICreature {
        bool isBuilt = false;
        std::shared_ptr<IAddonEnableData> builder = std::make_shared<Builder>();
        bool hasActor() const override { return isBuilt; }
        std::shared_ptr<IAddonEnableData> modelBuilder() const override { return builder; }
    } body;
    struct Effect : IAddonTarget {
        std::shared_ptr<IAddonEnableData> data;
        void SetAddonData(std::shared_ptr<IAddonEnableData> addonData) override { data = std::move(addonData); }
    } effect;
    // Binding too early leaves the effect without data, and it isn't caught up later by itself:
    // the caller has to bind again once the model exists.
    ExtendUtils::BindAddonData(effect, body);
    EXPECT_EQ(effect.data, nullptr);
    body.isBuilt = true;
    ExtendUtils::BindAddonData(effect, body);
    EXPECT_EQ(effect.data, body.builder);
}

}  // namespace client
