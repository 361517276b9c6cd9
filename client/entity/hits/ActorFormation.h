// Places around a creature where others can stand, three before it, two beside it and three behind it for the player.
//
//     formation.AddPoint(0, 2, 1);                             // two metres ahead, of kind 1
//     for (const FormationUnit& unit : formation.CapturePosition(enemy.position()))
//         if (unit.mOwner == 0) Send(unit.mPosition);          // -1: nobody can stand there now
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/math/Vec.h"

namespace client {

struct FormationUnit {
    Vec3 mPosition;  // where its creature looks along z; once captured, in the world
    int mType = 0;
    int mIndex = 0;
    int mOwner = 0;
};

class ActorFormation : public Component {
public:
    void AddPoint(float x, float y, int type);
    void Clear();
    // Around `target`, turned as the creature is, snapped to the ground.
    const std::vector<FormationUnit>& CapturePosition(const Vec3& target);

    BOOST_DESCRIBE_CLASS(ActorFormation, (Component), (AddPoint, Clear), (), ())

private:
    std::vector<FormationUnit> formatioBase, formationRuntime;
};

}  // namespace client
