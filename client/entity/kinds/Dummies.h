// Creatures for test scenes: one to collide with, and one that shows any model and plays actions and animations on
// request.
#pragma once

#include "client/entity/creature/Creature.h"

namespace engine {
class CharacterController;
}

namespace client {

class Dummy : public Creature {
public:
    void Awake() override;
    Collider* entityCollider3D() const override;

    BOOST_DESCRIBE_CLASS(Dummy, (Creature), (), (), ())

private:
    Ref<CharacterController> _mDummyController;
};

class DummyCreature : public Creature {
public:
    Ref<engine::SceneObject> BodyPrefab;

    void Awake() override;
    void RunCommandAny(int id) { CommandAny(id, 0); }
    void PlayAnimatorLoop(int animationID) { RunAnimator(animationID, false, 1); }
    void PlayAnimatorOnce(int animationID) { RunAnimator(animationID, true, 1); }

    BOOST_DESCRIBE_CLASS(DummyCreature, (Creature), (BodyPrefab, RunCommandAny, PlayAnimatorLoop, PlayAnimatorOnce), (),
                         ())
};

}  // namespace client
