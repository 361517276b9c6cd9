#include "client/entity/buffs/CreatureBuffs.h"

#include "client/actor/model/Actor.h"
#include "client/entity/control/BufferControl.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/stateeffects/StateEffectManager.h"
#include "client/entity/world/IEntityWorld.h"
#include "client/frame/config/CSTRING.h"
#include "client/tables/BuffEffectTables.h"
#include "client/tables/SharedTable.h"
#include "engine/text/Format.h"

namespace client {
namespace {

auto Find(CreatureBuffs::BuffList& buffs, int64_t handle) {
    return std::find_if(buffs.begin(), buffs.end(), [=](auto& each) { return each->buff_handle == handle; });
}

const buffconfig* ConfigOf(const otherPlayerbufferStruct& buff) {
    const buffconfig* config = FindRow<buffconfig>(buff.id);
    if (!config) LogError("{}", FormatText(CSTRING::GET_CN(BuiltInText::UnknownBuff), buff.id));
    return config;
}
bool HasHook(const otherPlayerbufferStruct& buff) {
    const buffconfig* config = FindRow<buffconfig>(buff.id);
    return config && config->hasHookData();
}

}  // namespace

CreatureBuffs::BuffList* CreatureBuffs::Buffs() const {
    return m_Creature.NetBufferInfo();
}

// ---- adding

int CreatureBuffs::AddBuffer(const Buff& buff) {
    BuffList* buffs = Buffs();
    if (!buffs || !buff) return 0;
    if (auto known = Find(*buffs, buff->buff_handle); known != buffs->end()) {
        *known = buff;
        if (m_Creature.IsVisible() && buff->attachmentCount > 0)
            m_Creature.stateEffect()->StartBuff(buff->buff_handle, ConfigOf(*buff), false, 0, buff->attachmentCount,
                                                false);
        else if (StateEffectManager* effects = m_Creature.FindModule<StateEffectManager>())
            effects->EndLayers(int(buff->id), 0);
        OnUpdateBuff(buff);
        return 1;
    }
    buffs->push_back(buff);
    UpdateBuffLogic();
    const buffconfig* config = ConfigOf(*buff);
    if (!config) return 0;
    if (config->hasHookData() && m_Creature.entityWorld())
        m_Creature.entityWorld()->OnHookBuffAdd(m_Creature, buff->src_handle, *config);
    OnAddBuff(buff);
    if (!GetBuff(m_Creature, buff->buff_handle)) return 0;  // a listener may have removed the buff
    if (m_Creature.IsVisible() && !m_Creature.stateEffect()->SkipStartStateEffect(config))
        m_Creature.stateEffect()->StartBuff(buff->buff_handle, config, true, 0, buff->attachmentCount, false);
    else
        TurnUnseen(*config);
    m_Creature.stateEffect()->AddConstantEffect(buff->buff_handle, *config);
    return 0;
}

// Some buffs turn the creature when they begin. While its effects aren't shown, it turns immediately.
void CreatureBuffs::TurnUnseen(const buffconfig& config) {
    if (!config.hasStateEffect || config.changeDir.size() < 2) return;
    m_Creature.SetDir(float(config.changeDir[1]));
    m_Creature.SetTargetDir(float(config.changeDir[1]));
}

int64_t CreatureBuffs::AddClientBuff(int BuffID) {
    Buff buff = otherPlayerbufferStruct::Create();
    buff->buff_handle = BufferControl::GenerateClientBufferHandle();
    buff->id = BuffID;
    AddBuffer(buff);
    return buff->buff_handle;
}

int64_t Creature::AddBuffOnStateEnter(int buffID, bool waitMainBodyReady) {
    const bool mustWait = waitMainBodyReady && !(hasActor() && actor()->IsSkeleteonReady());
    return mustWait ? 0 : buffs().AddClientBuff(buffID);
}
void Creature::RemoveBuffOnStateExit(int64_t handle) {
    buffs().RemoveBuffer(handle, true);
}

// ---- removing buffs

void CreatureBuffs::RemoveBuffer(int64_t handle, bool) {
    BuffList* buffs = Buffs();
    if (!buffs) return;
    const auto found = Find(*buffs, handle);
    if (found == buffs->end()) return UpdateBuffLogic();
    const Buff buff = *found;
    buffs->erase(found);
    RemoveBuff_Impl(*buff, false);
    UpdateBuffLogic();
    OnRemoveBuff(buff);
}

bool CreatureBuffs::RemoveBuff_Impl(const otherPlayerbufferStruct& buff, bool clear) {
    const buffconfig* config = ConfigOf(buff);
    if (!config) return false;
    if (config->hasHookData() && m_Creature.entityWorld())
        m_Creature.entityWorld()->OnHookBuffRemove(m_Creature, const_cast<otherPlayerbufferStruct*>(&buff), *config);
    if (!clear && !m_DisableBuff && m_Creature.IsVisible()) ShowFinish(*config);
    if (StateEffectManager* effects = m_Creature.FindModule<StateEffectManager>()) {
        effects->EndBuff(buff.buff_handle);
        effects->RemoveConstantEffect(buff.buff_handle);
        effects->RestoreEffects(buff.buff_handle);  // the next buff may have the same handle
    }
    return true;
}

void CreatureBuffs::ShowFinish(const buffconfig& config) {
    if (!config.finisheff.empty()) m_Creature.PlayEffect("", config.finisheff[0], false);
    if (config.finishBehavior != 0) m_Creature.DoBehavior(config.finishBehavior);
}

// Removes the newest buff first.
void CreatureBuffs::RemoveOneTypeBuffer(int bufferType) {
    if (!Buffs()) return;
    const BuffList before = *Buffs();
    for (auto each = before.rbegin(); each != before.rend(); ++each) {
        const buffconfig* config = FindRow<buffconfig>((*each)->id);
        if (config && config->buffType == bufferType) RemoveBuffer((*each)->buff_handle, true);
    }
}

// Listeners are notified once, not for each buff.
void CreatureBuffs::RemoveAllBuffer(bool flag) {
    if (!Buffs() || Buffs()->empty()) return;
    for (const Buff& each : std::exchange(*Buffs(), {})) RemoveBuff_Impl(*each, true);
    UpdateBuffLogic();
    OnClearBuff(flag);
}

void CreatureBuffs::TakeUpBuffs() {
    if (!Buffs() || Buffs()->empty()) return;
    for (const Buff& each : *Buffs())
        if (const buffconfig* config = FindRow<buffconfig>(each->id)) {
            m_Creature.stateEffect()->AddConstantEffect(each->buff_handle, *config);
            TurnUnseen(*config);
        }
    RevisitBuffer();
}

// ---- removing buffs and adding them again

void CreatureBuffs::ReBuild(const std::function<bool(const otherPlayerbufferStruct& buff)>& counts) {
    if (!Buffs()) return;
    BuffList chosen;
    std::copy_if(Buffs()->begin(), Buffs()->end(), std::back_inserter(chosen),
                 [&](const Buff& each) { return counts(*each); });
    for (const Buff& each : chosen) {
        RemoveBuffer(each->buff_handle, false);
        AddBuffer(each);
    }
}
void CreatureBuffs::ReBuildBuff() {
    ReBuild([](const otherPlayerbufferStruct&) { return true; });
}
void CreatureBuffs::ReBuildHookBuff() {
    ReBuild(HasHook);
}

void CreatureBuffs::HangByBuffs(int64_t carrier) {
    if (!Buffs() || !m_Creature.entityWorld()) return;
    for (const Buff& each : BuffList(*Buffs()))
        if (HasHook(*each) && (carrier == 0 || each->src_handle == carrier))
            m_Creature.entityWorld()->OnHookBuffAdd(m_Creature, each->src_handle, *FindRow<buffconfig>(each->id));
}

// ---- visible effects

void CreatureBuffs::RevisitBuffer() {
    if (StateEffectManager* effects = m_Creature.FindModule<StateEffectManager>()) effects->RestoreEffects();
    UpdateBuffLogic();
}

void CreatureBuffs::SetDisableBuff(bool value) {
    StateEffectManager* effects = m_Creature.FindModule<StateEffectManager>();
    if (!effects || value == m_DisableBuff) return;
    m_DisableBuff = value;
    const auto& preserved = BufferControl::s_CullBuffPreservedID;
    if (value)
        effects->StopEffects(BufferControl::s_CullNoneBuff, BufferControl::s_CullClientBuff,
                             {preserved.begin(), preserved.end()});
    else if (m_Creature.IsVisible() && m_Creature.hasActor() && m_Creature.actor()->IsBodyReady())
        effects->RebuildEffectState();
}

void CreatureBuffs::StopAllBufferEffect() {
    if (StateEffectManager* effects = m_Creature.FindModule<StateEffectManager>()) effects->StopAllEffect(false);
}
void CreatureBuffs::StopBufferEffectByStealth() {
    // Creates the module if necessary: a hero who appears in stealth may already have buffs that would reveal him.
    m_Creature.stateEffect()->StopEffectWhenStealth();
}
void Creature::RemoveEffect(const std::vector<int>& stateEffectSlots) {
    StateEffectManager* effects = FindModule<StateEffectManager>();
    if (!effects || !NetBufferInfo() || NetBufferInfo()->empty()) return;
    for (int slot : stateEffectSlots) effects->DisableEffect(slot, 0);
}

// ---- queries

CreatureBuffs::Buff CreatureBuffs::GetBuff(const Creature& who, int64_t handle) {
    BuffList* buffs = who.NetBufferInfo();
    const auto found = buffs ? Find(*buffs, handle) : BuffList::iterator();
    return buffs && found != buffs->end() ? *found : nullptr;
}
static CreatureBuffs::Buff FindByID(const Creature& who, int64_t id) {
    if (who.NetBufferInfo())
        for (const CreatureBuffs::Buff& each : *who.NetBufferInfo())
            if (each->id == id) return each;
    return nullptr;
}

int64_t CreatureBuffs::GetBuffInfo(const Creature& who, int id, int& layer) {
    const Buff buff = FindByID(who, id);
    layer = buff ? buff->layer : 0;
    return buff ? buff->reset_time : -1;
}
float CreatureBuffs::GetBuffRemainTime(const Creature& who, int id) {
    const Buff buff = FindByID(who, id);
    return buff ? buff->GetRemainTime() : -1;
}
int CreatureBuffs::GetBuffStatus(const Creature& who, int id) {
    const Buff buff = FindByID(who, id);
    return buff ? buff->GetBuffStatus() : -1;
}

std::vector<int64_t> CreatureBuffs::GetAllBuffInfo(const Creature& who, int64_t id) {
    std::vector<int64_t> times;
    if (who.NetBufferInfo())
        for (const Buff& each : *who.NetBufferInfo())
            if (each->id == id) times.push_back(each->reset_time);
    return times;
}

std::optional<std::vector<int>> CreatureBuffs::GetBufferIdByGroupId(const Creature& who, int inputGroupId) {
    const BuffList* buffs = who.NetBufferInfo();
    if (!buffs || buffs->empty()) return std::nullopt;
    std::vector<int> ids;
    for (auto each = buffs->rbegin(); each != buffs->rend(); ++each) {
        const buffconfig* config = FindRow<buffconfig>((*each)->id);
        if (config && config->groupId == inputGroupId) ids.push_back((*each)->id);
    }
    return ids;
}
int CreatureBuffs::GetFirstBuffOfGroup(const Creature& who, int groupID) {
    const auto ids = GetBufferIdByGroupId(who, groupID);
    return ids && !ids->empty() ? ids->back() : -1;
}

}  // namespace client
