#include "client/script/LuaLooper.h"

#include "client/script/BaseScript.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/lua/ScriptState.h"

namespace client {

const char* const beatScript = R"lua(
-- The functions that are called in each frame. A function that fails is logged and stays registered. Functions that are added
-- during the calls are first called in the next frame.
local Beat = {}
Beat.__index = Beat

function Beat:Add(func, owner)
    if not func then error("a beat needs a function to call", 2) end
    self[#self + 1] = {func, owner}
end

function Beat:Remove(func, owner)
    for i = 1, #self do
        local listener = self[i]
        if listener and listener[1] == func and listener[2] == owner then
            self[i], self.hasGaps = false, true
            return
        end
    end
end

local function Trace(text) return debug.traceback(tostring(text), 2) end

-- The stack has been unwound here, so that there is room again to report the error.
local function Call(...)
    local ok, text = xpcall(...)
    if not ok then LogScriptError(text) end
end

function Beat:Fire(...)
    for i = 1, #self do
        local listener = self[i]
        if listener and listener[2] ~= nil then
            Call(listener[1], Trace, listener[2], ...)
        elseif listener then
            Call(listener[1], Trace, ...)
        end
    end
    if self.hasGaps then
        local kept = 0
        for i = 1, #self do
            local listener = self[i]
            self[i] = nil
            if listener then kept = kept + 1; self[kept] = listener end
        end
        self.hasGaps = nil
    end
end

UpdateBeat = setmetatable({}, Beat)
LateUpdateBeat = setmetatable({}, Beat)
FixedUpdateBeat = setmetatable({}, Beat)
)lua";

void LuaLooper::Start() {
    if (!ScriptState::exists()) return Destroy(*this);  // the entry script may have shut the script state down already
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
