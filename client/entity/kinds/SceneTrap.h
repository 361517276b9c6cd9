// An area on the ground that affects whoever enters it, placed by a skill or by the map. It is shown by an effect,
// which some players see only for a moment or not at all. It moves as the server says, or along a stored path.
#pragma once

#include "client/common/PathRunner.h"
#include "client/entity/control/MoveControl.h"
#include "client/entity/kinds/EffectBody.h"
#include "client/entity/kinds/EffectCreature.h"

namespace client {

// State that is reset whenever the trap is taken from the pool.
struct SceneTrapLife {
    int m_PathID = 0;
    float m_PathMoved = 0;  // distance that the trap has moved along its path, in metres
    Vec3 m_PathStart;       // origin of the path
    const PathInfomation* m_Path = nullptr;
};

class SceneTrap : public EffectCreature, public SceneTrapLife, public IPathFollower {
public:
    Collider* entityCollider3D() const override { return nullptr; }
    // Returns true if the trap belongs to the local player, one of the player's pets or a member of the player's team.
    bool IsTrapBodyVisible();

    void RunPath(int ctx, int cty, int stx, int sty, int id, int moved) override;
    void CaculateMoved();  // moves it to its current position on the path

    void Relocate() override;
    void InitProperty() override;
    void InitFinish() override {}
    void ChangeBodyInternal(int bodyID) override;
    using Creature::RefreshAllBodyParts;
    void RefreshAllBodyParts(int modelId, int weaponId, const std::vector<int>& bodyParts) override;

    void StopMoveCommand(bool) override { StopCommand(1, nullptr); }
    bool CommandDead(bool kick, int dispear, int64_t killer) override;  // lets the trap's effect fade out where it is
    void DespawnSelf_Impl(float delay) override;
    void Update() override;
    void BeginLife() override {
        Creature::BeginLife();
        Renew<SceneTrapLife>(*this);
    }

    BOOST_DESCRIBE_CLASS(SceneTrap, (EffectCreature), (), (), ())

protected:
    // Creates a buff module that refuses buffs.
    std::unique_ptr<IEntityModule> NewModule(EntityModuleType kind) override;

private:
    Sequence DelayHide(float seconds);
    EffectBody body_;
};

}  // namespace client
