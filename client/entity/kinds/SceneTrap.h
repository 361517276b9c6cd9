// An area on the ground that does something to who enters it, placed by a skill or by the map. Its body is an effect,
// which others may see for a moment only, or never. It moves as the server says, or runs along a stored way.
#pragma once

#include "client/common/PathRunner.h"
#include "client/entity/control/MoveControl.h"
#include "client/entity/kinds/EffectBody.h"
#include "client/entity/kinds/EffectCreature.h"

namespace client {

// What each life begins with.
struct SceneTrapLife {
    int m_PathID = 0;
    float m_PathMoved = 0;  // metres
    Vec3 m_PathStart;       // the way counts from here
    const PathInfomation* m_Path = nullptr;
};

class SceneTrap : public EffectCreature, public SceneTrapLife, public IPathFollower {
public:
    int effectQualityLevel() const override { return 0; }
    Collider* entityCollider3D() const override { return nullptr; }
    // For its owner, his pets and his team.
    bool IsTrapBodyVisible();

    void RunPath(int ctx, int cty, int stx, int sty, int id, int moved) override;
    void CaculateMoved();  // goes to where it is on its way

    void Relocate() override;
    void InitProperty() override;
    void InitFinish() override {}
    void ChangeBodyInternal(int bodyID) override;
    using Creature::RefreshAllBodyParts;
    void RefreshAllBodyParts(int modelId, int weaponId, const std::vector<int>& bodyParts) override;

    void StopMoveCommand(bool) override { StopCommand(1, nullptr); }
    bool CommandDead(bool kick, int dispear, int64_t killer) override;  // its effect fades where it was
    void DespawnSelf_Impl(float delay) override;
    void Update() override;
    void BeginLife() override {
        Creature::BeginLife();
        Renew<SceneTrapLife>(*this);
    }

    BOOST_DESCRIBE_CLASS(SceneTrap, (EffectCreature), (), (), ())

protected:
    std::unique_ptr<IEntityModule> NewModule(EntityModuleType kind) override;  // no buff stays on it

private:
    Sequence DelayHide(float seconds);
    EffectBody body_;
};

}  // namespace client
