// Loot on the ground: an effect instead of a body, chosen by the item's kind and colour, sometimes with its name.
//
// The server announces it and takes it away. Some monsters let theirs go one by one: such a drop waits unseen until its
// turn comes (MonsterDropGroup.h).
#pragma once

#include "client/entity/kinds/EffectCreature.h"
#include "client/tables/CommonTables.h"

namespace client {

// What each life begins with.
struct DropObjectLife {
    int dropType = 0, dropColor = 0;
    int m_BodyEffectHandle = 0, m_QualityEffectHandle = 0;
    const itemlookup* m_ItemLookup = nullptr;
    const dropobject_outfit_config* m_OutfitConfig = nullptr;  // none: nothing is ever seen of it
    bool m_IsMoneyDrop = false;
};

class DropObjectBase : public EffectCreature, public DropObjectLife {
public:
    int effectQualityLevel() const override { return 0; }
    std::string GetDisplayName() const;

    virtual void DoVisible(bool isDelay);  // delayed, it has been placed already
    // To the player, and gone.
    void Project(const std::string& effectMovement, float speed);
    bool CommandDead(bool kick, int dispear, int64_t killer) override;

    void InitProperty() override;
    void InitFinish() override;
    void Relocate() override;
    using Creature::DetectGround;
    bool DetectGround() override;  // lies on the slope
    void DespawnSelf_Impl(float delay) override;
    void OnRespawn() override;
    void BeginLife() override {
        Creature::BeginLife();
        Renew<DropObjectLife>(*this);
    }

    BOOST_DESCRIBE_CLASS(DropObjectBase, (EffectCreature), (), (), ())

protected:
    // After some seconds, unless this life ends before.
    void Later(float seconds, std::function<void()> step);

private:
    static Sequence RunLater(Ref<DropObjectBase> self, float seconds, std::function<void()> step);
    int GetEffectID() const;
    int PlayEffect(int id);
    void EndEffects(bool fading);

    std::vector<SequenceHandle> waiting_;
};

// What each life begins with.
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
    float remainingTimeToPickup() const;  // while it belongs to somebody else

    // From the monster, where its group lets it go.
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

// Shows an award that the player has already: it lies there for a moment and flies to him.
class ClientDropObject : public DropObjectBase {
public:
    float m_Delay = 0;  // seconds

    void OnInitVisible() override;
    bool CommandDead(bool kick, int dispear, int64_t killer) override;  // and is gone

    BOOST_DESCRIBE_CLASS(ClientDropObject, (DropObjectBase), (), (), ())
};

}  // namespace client
