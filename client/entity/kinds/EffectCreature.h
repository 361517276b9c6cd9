// Base of creatures that are shown by effects instead of a model. The effects are placed below one root object, so that
// those added while the creature is hidden are hidden, too.
#pragma once

#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/creature/Creature.h"

namespace client {

class EffectCreature : public Creature {
public:
    Transform* ModelRoot() const override { return m_ModelRoot.get(); }
    int effectQualityLevel() const override { return EffectSystemLocator::globalEffectLOD(); }

    BOOST_DESCRIBE_CLASS(EffectCreature, (Creature), (), (), ())

protected:
    void InitActor() override { m_ModelRoot = &engine::SceneObject::Create("modelRoot", &transform()).transform(); }

private:
    Ref<Transform> m_ModelRoot;
};

}  // namespace client
