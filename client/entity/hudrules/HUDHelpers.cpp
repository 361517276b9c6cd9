#include "client/entity/hudrules/HUDHelpers.h"

#include "client/entity/creature/ICreature.h"
#include "client/frame/config/OptionInterface.h"
#include "client/hud/IHUDTextCanvas.h"
#include "engine/core/SceneObject.h"

namespace client {

void HUDHelpers::SimpleFloatTextEntity(int which, const ICreature& ent, const std::string& text, const Vec3& direction,
                                       int parentIndex) {
    IHUDTextCanvas* canvas = IHUDTextCanvas::Instance();
    if (!canvas) return;
    const Vec3 position = ent.FloatingTextPosition() + Vec3::up * OptionInterface::FloatTextYOffset;
    canvas->SpawnSpriteText(which, position, text, direction, parentIndex);
}

void HUDHelpersTester::Test() {
    StopAllSequences();
    StartSequence(DoTest());
}

Sequence HUDHelpersTester::DoTest() {
    while (true) {
        co_await Seconds(1);
        if (const ICreature* creature = GetComponent<ICreature>())
            HUDHelpers::SimpleFloatTextEntity(which, *creature, text, direction, 0);
    }
}

}  // namespace client
