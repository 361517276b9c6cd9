// Passes changes of an entity's record to its script first. If the script reports a change as handled, such as a new
// speed or state, the C++ client ignores it.
#include "client/entity/creature/ScriptedEntity.h"

namespace client::EntitySystem {

bool ScriptedEntity::HasAttrChangeLuaEvent(int key) const {
    return (entityScriptOptions && entityScriptOptions->HasAttrChangeLuaEvent(key)) ||
           m_AttrShouldSendToLua.contains(key);
}

template <class T>
bool ScriptedEntity::TakenByScript(int key, T new_value, T old_value) {
    return HasAttrChangeLuaEvent(key) && Ask(OnAttrChange_i, key, new_value, old_value).value_or(0) != 0;
}

void ScriptedEntity::OnIntChange(int key, int new_value, int old_value) {
    if (_luaMethodTable && !TakenByScript(key, new_value, old_value)) IntAttrChangeHandler(key, old_value);
}
void ScriptedEntity::OnUIntChange(int key, uint32_t new_value, uint32_t old_value) {
    if (_luaMethodTable && !TakenByScript(key, new_value, old_value)) UIntAttrChangeHandler(key, old_value);
}
void ScriptedEntity::OnLongChange(int key, int64_t new_value, int64_t old_value) {
    if (HasAttrChangeLuaEvent(key)) Raise(OnAttrChange_i, key, new_value, old_value);
}
void ScriptedEntity::OnStringChange(int key, const std::string& old_value, const std::string& new_value) {
    if (HasAttrChangeLuaEvent(key)) Raise(OnAttrChange_i, key, new_value, old_value);
}
void ScriptedEntity::OnUlongChange(int key, uint64_t new_value, uint64_t old_value) {
    if (HasAttrChangeLuaEvent(key)) Raise(OnAttrChange_i, key, new_value, old_value);
    const uint64_t hp = GetAttrULong(creature_def::P_HP);
    if (key == creature_def::P_HP) OnHPChange(new_value, old_value);
    if (key == creature_def::P_MAXHP) OnHPChange(hp, hp);
}

bool ScriptedEntity::IntAttrChangeHandler(int key, int old_value) {
    if (key == creature_def::P_SPEED) return OnMoveSpeedChange(GetAttrInt(key), old_value), true;
    if (key == creature_def::P_STATE) return OnStateChange(GetAttrInt(key), old_value), true;
    return false;
}

}  // namespace client::EntitySystem
