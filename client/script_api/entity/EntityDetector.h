// Notifies scripts when entities come near another entity and when they leave, so that scripts needn't poll:
//
//     -- all entities of these camps, checked twice a second
//     local function heard(what, handle, id, way, x, y, z)
//         if what == 1 then Greet(handle) else Forget(handle) end
//     end
//     local key = Lua.GameInterface.EntityDetector_StartCheck(hero, 0.5, 25, 0, heard, {0, enemies})
//
// Each check first reports the entities that have left, then those that have arrived, each once. A detector ends with
// its owner.
#pragma once

#include "client/frame/time/TimerManagerBase.h"
#include "engine/lua/ScriptHandle.h"

namespace client {

class EntityDetector : public TimerManagerBase {
public:
    static EntityDetector* Instance() { return s_Instance.get(); }

    // Starts a detector and returns its key, or 0 if none was started. `checkargs` contains 0 and a mask of camps, or 1
    // and a list of configuration ids. `range` is in metres for configuration ids, but squared for camps. If `nearR`
    // isn't 0, the callback gets the position to walk to instead of the entity's own.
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
