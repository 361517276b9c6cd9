// An entity's attribute record, and the script table that is notified of the entity's events.
//
//     wolf.InitWithAttr(record);                        // listens to the record's changes from now on
//     wolf.SetLuaTable(scripts.Table("Wolf"));          // calls the functions that the options of its type list:
//     function Wolf:OnAttrChange(id, new, old) ... end  // a result other than 0: the C++ client ignores the change
//
// An error in one of these functions is logged and doesn't stop the entity.
#pragma once

#include "client/entity/creature/PlacedEntity.h"
#include "client/entity/creature/eEntityStates.h"
#include "client/net/EntityAttribute.h"
#include "client/script/LuaFunctionTable.h"
#include "client/tables/EntityTables.h"

namespace client::EntitySystem {

class ScriptedEntity : public PlacedEntity {
public:
    // The functions of a script table, which receive the table as first argument. Each function is named like its
    // enumerator without "_i".
    enum luaTableEvents {
        OnRemove_i,
        OnAttrChange_i,  // arguments: id, new, old
        OnBuffEvent_i,
        OnAbnormalChange_i,  // arguments: bits of eAbnormalConditions, whether they are set now
        OnDestroy_i,         // never called
        OnCommandEnd_i,
        OnCommandStop_i,
        OnCommandMoveStart_i,
        OnCommandMoveEnd_i,
        OnCommandMoveStop_i,
        OnCommandSkillEnd_i,
        OnCommandSkillStop_i,
        OnEntityEvent_i,    // see eEntityEvent
        OnTeleportEvent_i,  // arguments: whether the teleport has ended, type, action
        OnSkillUseSuccess_i,
        OnAIManagerEvent_i,
        OnMoveReq_i,
        OnReachUpMountDistance_i,
        OnBodyPartsDirty_i,
        OnMountActorLoadMount_i,
        OnBodyLoadDone_i,
        OnAnimatorStateTrigger_i,
        OnCheckIsNotCollidable_i,
        StateMachineBehaviourEvent_i,
        LuaEventMax
    };

    // ---- attribute record
    int entityType() const override { return m_EntityType; }
    int64_t entityID() const override { return entityID_; }
    // Returns the id, or 0 if it doesn't fit into 32 bits.
    int entityID32() const { return int(entityID_) == entityID_ ? int(entityID_) : 0; }
    entity_attr* EntityAttr() const override { return m_EntityAttr.get(); }
    virtual void SetEntityAttr(CountedPtr<entity_attr> record);
    void InitWithAttr(CountedPtr<entity_attr> record) { SetEntityAttr(std::move(record)); }
    // Returns the buffs in the attribute record, or null without a record; creature.buffs() changes them.
    std::vector<CountedPtr<otherPlayerbufferStruct>>* NetBufferInfo() const {
        return m_EntityAttr ? &m_EntityAttr->buffs : nullptr;
    }
    // These return 0 or an empty string without a record.
    int GetAttrInt(int key) const override { return m_EntityAttr ? m_EntityAttr->GetInt(key) : 0; }
    uint32_t GetAttrUInt(int key) const { return m_EntityAttr ? m_EntityAttr->GetUInt(key) : 0; }
    float GetAttrFloat(int key) const { return m_EntityAttr ? m_EntityAttr->GetFloat(key) : 0; }
    int64_t GetAttrLong(int key) const { return m_EntityAttr ? m_EntityAttr->GetLong(key) : 0; }
    uint64_t GetAttrULong(int key) const { return m_EntityAttr ? m_EntityAttr->GetULong(key) : 0; }
    std::string GetAttrString(int key) const { return m_EntityAttr ? m_EntityAttr->GetString(key) : ""; }

    // Callbacks for changes of the record. Changes that the script doesn't handle go to the ...AttrChangeHandler
    // functions, which return whether they handled them.
    virtual void OnIntChange(int key, int new_value, int old_value);
    virtual void OnUIntChange(int key, uint32_t new_value, uint32_t old_value);
    void OnLongChange(int key, int64_t new_value, int64_t old_value);
    virtual void OnUlongChange(int key, uint64_t new_value, uint64_t old_value);
    void OnStringChange(int key, const std::string& old_value, const std::string& new_value);
    void OnDoneChange() { Raise(OnAttrChange_i); }
    virtual bool IntAttrChangeHandler(int key, int old_value);
    virtual bool UIntAttrChangeHandler(int key, uint32_t old_value) { return false; }
    virtual void OnMoveSpeedChange(int new_value, int old_value) {}
    virtual void OnStateChange(int new_value, int old_value) {}
    virtual void OnHPChange(uint64_t new_value, uint64_t old_value) {}

    // ---- script
    // Sets the script table that is notified of the entity's events. Throws if the entity's type has no options. If the
    // table lacks the function for an event, the event is switched off for all entities of that type.
    void SetLuaTable(ScriptTable table);
    ScriptTable GetLuaTable() const { return _luaMethodTable ? _luaMethodTable->GetLuaTable() : ScriptTable(); }
    LuaMethodTable* GetLuaMethodTable() const { return _luaMethodTable.get(); }
    void OnLuaDispose();
    // Sets further attributes whose changes are passed to this entity's script, in addition to those of its type.
    void InitAttrShouldSendToLua(const std::vector<int>& keys) { m_AttrShouldSendToLua = {keys.begin(), keys.end()}; }
    void SetAttrShouldSendToLua(int key) { m_AttrShouldSendToLua.insert(key); }
    bool HasAttrChangeLuaEvent(int key) const;

    entityscriptoptions* entityScriptOptions = nullptr;  // options of the entity's type

    // Calls a function of the script; returns false if there is none.
    template <class... A>
    bool Raise(luaTableEvents event, const A&... arguments) {
        return WithScript(event, [&](LuaMethodTable& table) { table.Call(event, arguments...); });
    }
    // Calls a function of the script and returns its result; empty if there is no such function or it failed.
    template <class... A>
    std::optional<int> Ask(luaTableEvents event, const A&... arguments) {
        std::optional<int> answer;
        WithScript(event, [&](LuaMethodTable& table) { answer = table.CallIntRet(event, arguments...); });
        return answer;
    }

    void OnRemoveEvent();
    void OnAbnormalEvent(uint32_t condition, bool flag) { Raise(OnAbnormalChange_i, condition, flag); }
    void OnCommandStop(int type) { Raise(OnCommandStop_i, type); }
    void OnCommandEnd(int type) { Raise(OnCommandEnd_i, type); }
    virtual void OnMoveCommandStop(int type, int nextType) {
        Raise(OnCommandMoveStop_i, type, nextType, GetPosition3D());
    }
    virtual void OnMoveCommandEnd(int type, int endMode) { Raise(OnCommandMoveEnd_i, type, GetPosition3D()); }
    virtual void OnMoveCommandStart(int type, const Vec3& target, float distance) {
        Raise(OnCommandMoveStart_i, type, GetPosition3D(), target, distance);
    }
    void OnSkillCommandStop(int type, int skillID) { Raise(OnCommandSkillStop_i, type, skillID); }
    void OnSkillCommandEnd(int type, int skillID) { Raise(OnCommandSkillEnd_i, type, skillID); }
    template <class... A>
    void OnEntityEvent(int id, const A&... arguments) {
        Raise(OnEntityEvent_i, id, arguments...);
    }
    void OnSkillUseSuccessEvent(int skillId) { Raise(OnSkillUseSuccess_i, skillId); }
    void OnTeleportEvent(bool flag, uint8_t type, int actionid) { Raise(OnTeleportEvent_i, flag, type, actionid); }
    void OnAIManagerEvent(bool flag) { Raise(OnAIManagerEvent_i, flag); }
    void OnMoveReq(float sx, float sy, float tx, float ty, bool stopMove);
    // Called when the player has walked far enough to mount automatically, so that the script can request it. Returns
    // whether the distance is measured from 0 again; true without a script.
    bool OnReachUpMountDistance();

    BOOST_DESCRIBE_CLASS(ScriptedEntity, (PlacedEntity), (), (), ())

protected:
    void RecycleRecord();

    int m_EntityType = 0;
    bool mIsRemoveCalled = false;
    std::unordered_set<int> m_AttrShouldSendToLua;

private:
    template <class Call>
    bool WithScript(luaTableEvents event, Call call) {
        // a copy, because the call may replace the member
        const std::shared_ptr<LuaMethodTable> table = _luaMethodTable;
        if (!table || !table->Callable(event)) return false;
        try {
            call(*table);
        } catch (const std::exception& e) {
            LogScriptError(event, e);
        }
        return true;
    }
    void LogScriptError(luaTableEvents event, const std::exception& error) const;
    template <class T>
    bool TakenByScript(int key, T new_value, T old_value);
    void ListenToRecord(bool listen);

    int64_t entityID_ = 0;
    CountedPtr<entity_attr> m_EntityAttr;
    std::shared_ptr<LuaMethodTable> _luaMethodTable;
};

}  // namespace client::EntitySystem
