/*
 * Turns a script's request into an EntityRangeCheck and runs it on the timers inherited from
 * TimerManagerBase. StartCheck builds the filter, finds the owner and returns a new key, which
 * StopCheck and PauseCheck take later. Without an instance StartCheck returns 0, whereas the other
 * two throw.
 */
#include "client/script_api/entity/EntityDetector.h"

#include "client/entity/control/FindCreature.h"
#include "client/entity/world/EntityWorld.h"
#include "client/script_api/entity/EntityRangeCheck.h"

namespace client {

void EntityDetector::Awake() {
    if (!s_Instance) s_Instance = this;
}

EntityDetector& EntityDetector::Required() {
    if (s_Instance) return *s_Instance;
    throw MissingObject("there is no EntityDetector");
}

uint32_t EntityDetector::StartCheck(int64_t ownerhandle, float interval, float range, float nearR,
                                    const ScriptFunction& callback, const std::vector<int>& checkargs) {
    if (!s_Instance) return 0;
    const int kind = At(checkargs, 0);
    EntityRangeCheck::Settings settings{interval, range, nearR, nullptr, callback};
    if (kind == 0) {
        // A creature passes if it shares a bit with the mask: mask 6 accepts camp value 2 but not
        // 1.
        settings.isWanted = [camps = At(checkargs, 1)](const Creature& each) {
            return (each.campValue() & camps) != 0;
        };
    } else if (kind == 1) {
        // Scans compare squared distances, so 5 metres become 25 here; camp ranges arrive squared
        // already.
        settings.sqrRange = range * range;
        // Element 0 is the kind, so {1, 7, 9} accepts the ids 7 and 9.
        settings.isWanted = [ids = std::unordered_set<int64_t>(checkargs.begin() + 1, checkargs.end())](
                                const Creature& each) { return ids.contains(each.entityID()); };
    } else {
        throw BadArgument(fmt::format("an entity detector has to be of kind 0 or 1, not {}", kind));
    }
    Creature* owner = FindCreature(ownerhandle);
    if (!owner) return 0;
    const uint32_t id = s_Instance->NextID();
    return s_Instance->_StartTimer(std::make_shared<EntityRangeCheck>(id, *owner, std::move(settings)), kind);
}

void EntityDetector::StopCheck(uint32_t key) {
    Required()._StopTimer(key);
}
void EntityDetector::PauseCheck(uint32_t key, bool flag) {
    Required()._PauseTimer(key, flag);
}

}  // namespace client
