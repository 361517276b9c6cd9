// Loot on the ground. It is shown as an effect instead of a model, chosen by the item's type and colour, and sometimes
// with its name.
//
// The server creates and removes it. Some monsters release their loot piece by piece: such a drop stays hidden until
// its turn comes (MonsterDropGroup.h).
#pragma once

#include "client/entity/kinds/EffectCreature.h"
#include "client/tables/CommonTables.h"

namespace client {

// State that is reset whenever the drop is taken from the pool.
struct DropObjectLife {
    int dropType = 0, dropColor = 0;
    int m_BodyEffectHandle = 0, m_QualityEffectHandle = 0;
    const itemlookup* m_ItemLookup = nullptr;
    const dropobject_outfit_config* m_OutfitConfig = nullptr;  // null: the drop stays invisible
    bool m_IsMoneyDrop = false;
};

class DropObjectBase : public EffectCreature, public DropObjectLife {
public:
    std::string GetDisplayName() const;

    // Shows the drop's effect and name. Also places the drop on the ground, unless `isDelay` is set.
    virtual void DoVisible(bool isDelay);
    // Lets the drop disappear, and plays an effect that flies from it to the player.
    void Project(const std::string& effectMovement, float speed);
    bool CommandDead(bool kick, int dispear, int64_t killer) override;

    void InitProperty() override;
    void InitFinish() override;
    void Relocate() override;
    using Creature::DetectGround;
    bool DetectGround() override;  // also aligns the drop with the slope
    void DespawnSelf_Impl(float delay) override;
    void OnRespawn() override;
    void BeginLife() override {
        Creature::BeginLife();
        Renew<DropObjectLife>(*this);
    }

    BOOST_DESCRIBE_CLASS(DropObjectBase, (EffectCreature), (), (), ())

protected:
    // Calls `step` after some seconds, unless the drop is removed before.
    void Later(float seconds, std::function<void()> step);

private:
    static Sequence RunLater(Ref<DropObjectBase> self, float seconds, std::function<void()> step);
    int GetEffectID() const;
    int PlayEffect(int id);
    void EndEffects(bool fading);

    std::vector<SequenceHandle> waiting_;
};

// State that is reset whenever the drop is taken from the pool.
struct ServerDropLife {
    float pickupRange = 0, pickupSqrRange = 0;  // metres
    float pickupCooldown = 0, m_InteractableDelay = 2;
    double m_DropTime = 0;  // unscaled time when it became visible
    int m_BagId = 0;
};

class DropObject : public DropObjectBase, public ServerDropLife {
public:
    enum PickupResult { Succsess = 0, InTimeOfOwnership = 1, BagIsFull = 2, SendingPickupRequest = 3 };
    PickupResult CheckPickup() const;
    float remainingTimeToPickup() const;  // seconds for which the drop is still reserved for another player

    // Moves the drop from the monster's position to its place on the ground.
    void DoMonsterDrop(const Vec3& position, const Vec3& offset);

    void InitProperty() override;
    void OnInitVisible() override;
    void DoVisible(bool isDelay) override;
    void InvakeBodyPartsDirtyPlinthHandler() override {}
    void BeginLife() override {
        DropObjectBase::BeginLife();
        Renew<ServerDropLife>(*this);
    }

    BOOST_DESCRIBE_CLASS(DropObject, (DropObjectBase), (), (), ())

private:
    void InitPickupProperty();
    bool JoinMonsterGroup();
};

// Shows an award that the player has already received: it lies on the ground for a moment and then flies to the player.
class ClientDropObject : public DropObjectBase {
public:
    float m_Delay = 0;  // seconds until the drop flies to the player

    void OnInitVisible() override;
    bool CommandDead(bool kick, int dispear, int64_t killer) override;  // also removes it from the world

    BOOST_DESCRIBE_CLASS(ClientDropObject, (DropObjectBase), (), (), ())
};

}  // namespace client
