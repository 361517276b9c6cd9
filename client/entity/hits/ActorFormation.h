// Positions around a creature where others can stand. The local player has three in front, two beside and three behind.
//
//     formation.AddPoint(0, 2, 1);                             // two metres ahead, of type 1
//     for (const FormationUnit& unit : formation.CapturePosition(enemy.position()))
//         if (unit.mOwner == 0) Send(unit.mPosition);          // -1: not walkable at the moment
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/math/Vec.h"

namespace client {

struct FormationUnit {
    Vec3 mPosition;  // relative to a creature that faces along z; in world space after CapturePosition
    int mType = 0;
    int mIndex = 0;
    int mOwner = 0;
};

class ActorFormation : public Component {
public:
    void AddPoint(float x, float y, int type);
    void Clear();
    // Returns the positions around `target`, rotated with the creature and moved to walkable ground.
    const std::vector<FormationUnit>& CapturePosition(const Vec3& target);

    BOOST_DESCRIBE_CLASS(ActorFormation, (Component), (AddPoint, Clear), (), ())

private:
    std::vector<FormationUnit> formatioBase, formationRuntime;
};

}  // namespace client
