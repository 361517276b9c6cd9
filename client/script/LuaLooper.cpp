#include "client/script/LuaLooper.h"

#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/lua/ScriptState.h"

namespace client {

void LuaLooper::Start() {
    if (!ScriptState::exists()) return Destroy(*this);  // the entry script has ended them again
    constexpr std::array names{"UpdateBeat", "LateUpdateBeat", "FixedUpdateBeat"};
    for (size_t i = 0; i < names.size(); ++i) {
        beats_[i].table = ScriptState::current().Table(names[i]);
        if (beats_[i].table) beats_[i].fire = beats_[i].table.Function("Fire");
        if (beats_[i].fire) continue;
        LogError("Lua table {} not exists", names[i]);
        beats_ = {};
        return Destroy(*this);
    }
}

void LuaLooper::Update() {
    Fire(0, Time::delta(), Time::unscaledDelta());
}
void LuaLooper::LateUpdate() {
    Fire(1);
}
void LuaLooper::FixedUpdate() {
    Fire(2, Time::fixedDelta());
}

}  // namespace client
