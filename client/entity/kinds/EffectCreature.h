// Things that are no people or beasts have no model: their bodies are effects. All hang below one root, so that what
// comes while a thing is hidden is hidden, too.
#pragma once

#include "client/entity/creature/Creature.h"

namespace client {

class EffectCreature : public Creature {
public:
    Transform* ModelRoot() const override { return m_ModelRoot.get(); }

    BOOST_DESCRIBE_CLASS(EffectCreature, (Creature), (), (), ())

protected:
    void InitActor() override { m_ModelRoot = &engine::SceneObject::Create("modelRoot", &transform()).transform(); }

private:
    Ref<Transform> m_ModelRoot;
};

}  // namespace client
