#include "client/entity/creature/ScriptedEntity.h"

#include "client/entity/models/CommonConfigModel.h"

namespace client::EntitySystem {
namespace {

using Entity = ScriptedEntity;

constexpr std::array<const char*, Entity::LuaEventMax> _luaFunctionNames = {"OnRemove",
                                                                            "OnAttrChange",
                                                                            "OnBuffEvent",
                                                                            "OnAbnormalChange",
                                                                            "OnDestroy",
                                                                            "OnCommandEnd",
                                                                            "OnCommandStop",
                                                                            "OnCommandMoveStart",
                                                                            "OnCommandMoveEnd",
                                                                            "OnCommandMoveStop",
                                                                            "OnCommandSkillEnd",
                                                                            "OnCommandSkillStop",
                                                                            "OnEntityEvent",
                                                                            "OnTeleportEvent",
                                                                            "OnSkillUseSuccess",
                                                                            "OnAIManagerEvent",
                                                                            "OnMoveReq",
                                                                            "OnReachUpMountDistance",
                                                                            "OnBodyPartsDirty",
                                                                            "OnMountActorLoadMount",
                                                                            "OnBodyLoadDone",
                                                                            "OnAnimatorStateTrigger",
                                                                            "OnCheckIsNotCollidable",
                                                                            "StateMachineBehaviourEvent"};

void SwitchOff(SharedList<bool>& events, size_t event) {
    std::vector<bool> now(events.begin(), events.end());
    now[event] = false;
    events = SharedList<bool>(now.size(), [&](bool* items) { std::copy(now.begin(), now.end(), items); });
}

}  // namespace

// ---- attribute record

void ScriptedEntity::SetEntityAttr(CountedPtr<entity_attr> record) {
    if (m_EntityAttr) ListenToRecord(false);
    m_EntityAttr = std::move(record);
    ListenToRecord(true);
    m_EntityType = m_EntityAttr->type();
    entityID_ = m_EntityAttr->id();
}

void ScriptedEntity::ListenToRecord(bool listen) {
    auto set = [&](auto& event, auto handler) { listen ? event.Add(handler) : void(event.Remove(handler)); };
    set(m_EntityAttr->OnIntChangeEvent, Delegate<void(int32_t, int32_t, int32_t)>(this, &Entity::OnIntChange));
    set(m_EntityAttr->OnUIntChangeEvent, Delegate<void(int32_t, uint32_t, uint32_t)>(this, &Entity::OnUIntChange));
    set(m_EntityAttr->OnLongChangeEvent, Delegate<void(int32_t, int64_t, int64_t)>(this, &Entity::OnLongChange));
    set(m_EntityAttr->OnUlongChangeEvent, Delegate<void(int32_t, uint64_t, uint64_t)>(this, &Entity::OnUlongChange));
}

// Other code may keep the attribute record, so the entity must stop listening to it.
void ScriptedEntity::RecycleRecord() {
    if (m_EntityAttr) ListenToRecord(false);
    m_EntityAttr = nullptr;
}

// ---- script

void ScriptedEntity::SetLuaTable(ScriptTable table) {
    OnLuaDispose();
    entityScriptOptions = CommonConfigModel::GetEntityscriptoptions(m_EntityType);
    if (!entityScriptOptions) throw KeyNotFound(fmt::format("entities of kind {} have no options", m_EntityType));
    auto functions = std::make_shared<LuaMethodTable>(std::move(table), LuaEventMax);
    SharedList<bool>& events = entityScriptOptions->events;
    for (size_t event = 0; event < LuaEventMax; ++event)
        if (events[event] && !functions->SetMethod(int(event), _luaFunctionNames[event])) SwitchOff(events, event);
    _luaMethodTable = std::move(functions);
}

void ScriptedEntity::OnLuaDispose() {
    if (auto table = std::exchange(_luaMethodTable, nullptr)) table->Dispose();
}

void ScriptedEntity::LogScriptError(luaTableEvents event, const std::exception& error) const {
    LogException(error, fmt::format("{} of {}", _luaFunctionNames[event], Describe()));
}

void ScriptedEntity::OnRemoveEvent() {
    mIsRemoveCalled = true;
    ForEachModule([](IEntityModule& module) { module.OnRemove(); });
    Raise(OnRemove_i);
    OnLuaDispose();
}

void ScriptedEntity::OnMoveReq(float sx, float sy, float tx, float ty, bool stopMove) {
    stopMove ? Raise(OnMoveReq_i, sx, sy) : Raise(OnMoveReq_i, sx, sy, tx, ty);
}

bool ScriptedEntity::OnReachUpMountDistance() {
    bool countsAnew = !_luaMethodTable;
    WithScript(OnReachUpMountDistance_i, [&](LuaMethodTable& table) {
        countsAnew =
            table.GetMethod(OnReachUpMountDistance_i).Call<std::optional<bool>>(table.GetLuaTable()).value_or(true);
    });
    return countsAnew;
}

}  // namespace client::EntitySystem
