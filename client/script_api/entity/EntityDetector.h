// Tells scripts who comes near an entity and who leaves again, without asking every frame:
//
//     -- everybody of these camps, looked for twice a second
//     local function heard(what, handle, id, way, x, y, z)
//         if what == 1 then Greet(handle) else Forget(handle) end
//     end
//     local key = Lua.GameInterface.EntityDetector_StartCheck(hero, 0.5, 25, 0, heard, {0, enemies})
//
// After each scan come those who left, then those who arrived, each once. Detectors end with their owner.
#pragma once

#include "client/frame/time/TimerManagerBase.h"
#include "engine/lua/ScriptHandle.h"

namespace client {

class EntityDetector : public TimerManagerBase {
public:
    static EntityDetector* Instance() { return s_Instance.get(); }

    // `checkargs`: 0 and a mask of camps, or 1 and configuration ids. `range` is in metres for the latter, squared for
    // the former. With a near radius the place to go to is told in place of the entity's. Answers 0 when nothing
    // starts.
    static uint32_t StartCheck(int64_t ownerhandle, float interval, float range, float nearR,
                               const ScriptFunction& callback, const std::vector<int>& checkargs);
    static void StopCheck(uint32_t key);
    static void PauseCheck(uint32_t key, bool flag);

    void Awake() override;

    BOOST_DESCRIBE_CLASS(EntityDetector, (TimerManagerBase), (), (), ())

private:
    static EntityDetector& Required();
    static inline Ref<EntityDetector> s_Instance;
};

}  // namespace client
