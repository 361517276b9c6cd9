// Creatures that this client plays for the server, to try things out. They do all that their models do, and send
// nothing. Where others would report a stop, they just stand.
#pragma once

#include "client/entity/kinds/Monster.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/kinds/PlayerPet.h"

namespace client {

template <class Kind>
class Robot : public Kind {
public:
    void OnMoveCommandEnd(int type, int endMode) override {
        if (endMode == int(eMoveCommandEndMode::WalkCommandEnd)) this->RunIdleAnimator();
        Kind::OnMoveCommandEnd(type, endMode);
    }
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
