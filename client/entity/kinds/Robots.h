// Creatures simulated by this client for tests. They behave like the classes they derive from, but send nothing to the
// server. Instead of reporting a stop they play the idle animation.
#pragma once

#include "client/entity/kinds/Monster.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/kinds/PlayerPet.h"

namespace client {

template <class Kind>
class Robot : public Kind {
public:
    void SendMoveToServer(const Vec3&, const Vec3&, bool stopMove) override {
        if (stopMove) this->RunIdleAnimator();
    }
};

class PlayerAvatarRobot : public Robot<PlayerAvatarBase> {
public:
    BOOST_DESCRIBE_CLASS(PlayerAvatarRobot, (PlayerAvatarBase), (), (), ())
};
class PlayerPetRobot : public Robot<PlayerPetBase> {
public:
    BOOST_DESCRIBE_CLASS(PlayerPetRobot, (PlayerPetBase), (), (), ())
};
class NPCRobot : public Robot<NPC> {
public:
    BOOST_DESCRIBE_CLASS(NPCRobot, (NPC), (), (), ())
};
class MonsterRobot : public Robot<Monster> {
public:
    BOOST_DESCRIBE_CLASS(MonsterRobot, (Monster), (), (), ())
};

}  // namespace client
