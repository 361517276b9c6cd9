// Shows a text that floats up above a creature.
//
//     HUDHelpers::SimpleFloatTextEntity(kind, wolf, "128", Vec3::zero, 0);
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/math/Vec.h"

namespace client {

class ICreature;

struct HUDHelpers {
    // Shows a text that floats up above the creature. `parentIndex` selects the root node of the canvas. Does nothing
    // if there is no canvas.
    static void SimpleFloatTextEntity(int which, const ICreature& ent, const std::string& text, const Vec3& direction,
                                      int parentIndex);
};

// For designers: shows a text above this object's creature every second.
class HUDHelpersTester : public Component {
public:
    int which = 0;
    std::string text = "123456";
    Vec3 direction;

    void Test();  // starts to show the text every second

    BOOST_DESCRIBE_CLASS(HUDHelpersTester, (Component), (which, text, direction, Test), (), ())

private:
    Sequence DoTest();
};

}  // namespace client
