// A fixed object of the map that the server knows, such as a teleport point. It is shown by an effect.
#pragma once

#include "client/effects/play/EffectObject.h"
#include "client/entity/kinds/EffectBody.h"
#include "client/entity/kinds/EffectCreature.h"

namespace client {

class MapObject : public EffectCreature {
public:
    Ref<EffectObject> m_EffectBody;

    Vec3 BillBoardPosition() const override { return GetPosition3D() + m_BillBoardOffset; }
    Vec3 FloatingTextPosition() const override { return BillBoardPosition(); }

    void Relocate() override;
    void SetupHUDFlags() override;  // hides the names of teleport points, except those to other maps
    void InitProperty() override;
    void OnInitVisible() override;
    void ChangeBodyInternal(int bodyID) override;
    using Creature::RefreshAllBodyParts;
    void RefreshAllBodyParts(int modelId, int weaponId, const std::vector<int>& bodyParts) override;
    void DespawnSelf_Impl(float delay) override;

    BOOST_DESCRIBE_CLASS(MapObject, (EffectCreature), (m_EffectBody, FloatingTextPosition), (), ())

private:
    EffectBody body_;
    Vec3 m_BillBoardOffset;
};

}  // namespace client
