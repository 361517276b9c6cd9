// The local player's lifecycle and reactions to changed attributes.
#include "client/entity/kinds/PlayerAvatar.h"

#include "client/actor/bones/DynamicBoneInclusion.h"
#include "client/actor/model/Actor.h"
#include "client/common/KilnUtility.h"
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/creature/TellGlobally.h"
#include "client/entity/culling/CullModule.h"
#include "client/entity/looks/HUDModule.h"
#include "client/entity/looks/LoadModule.h"
#include "client/entity/looks/MountModule.h"
#include "client/entity/models/PlayerAvatarModel.h"
#include "client/entity/stateeffects/StateEffectManager.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/config/OptionInterface.h"
#include "client/render/shadow/ShadowMgr.h"
#include "client/scene/SceneModel_M3.h"

namespace client {

PlayerAvatar* PlayerAvatar::Instance() {
    return dynamic_cast<PlayerAvatar*>(EntityManager::MainPlayer());
}
PlayerAvatar::PlayerAvatar()
    : CheckEntityInRangeTypo(EntityDefines::EnemyPlayerCampValue | EntityDefines::EnemyNPCValue) {}

// ---- lifecycle

void PlayerAvatar::Awake() {
    PlayerAvatarBase::Awake();
    sceneObject().SetTag(KilnUtility::TAG_Player);
    AddFormation();
    AddPetStands();
    actor()->SetPreloadExtendAnimations(true);
    EnableCharacterController(false);
    sceneObject().GetOrAddComponent<DynamicBoneRuntimeConfig>().enableUpdate = true;
    IntiailzedFootStepModule();
    IntiailzedCurrentSelectTargetModule();
    MsgDispatcher::AddEventListener(GlobalEventType::EVT_ENTITY_UNSELECTABLE,
                                    {this, &PlayerAvatar::OnEntityUnselectable});
    SceneModel_M3::onAreaRegionChanged.Add({this, &PlayerAvatar::OnAreaRegionChanged});
    if (ShadowMgr* shadows = ShadowMgr::Instance()) shadows->SetFollowTarget(creaturePtr());
}

void PlayerAvatar::SetEntityAttr(CountedPtr<entity_attr> record) {
    if (auto* own = dynamic_cast<actor_attr*>(record.get()))
        PlayerAvatarModel::Instance().SetAttribute(CountedPtr<actor_attr>(own));
    PlayerAvatarBase::SetEntityAttr(std::move(record));
}

void PlayerAvatar::InitProperty() {
    PlayerAvatarBase::InitProperty();
    m_AwakeState = false;
    cullModule()->DontCullPlayer();
}
void PlayerAvatar::InitAIProperty() {
    TakeCamp();
    InitMonsterCamp();
    m_AIGroupID = EntityDefines::AIGroupPlayer;
    SetupAIParams();
    InitAIState();
}
void PlayerAvatar::InitializeShadowType(int shadowType) {
    AddDirectionArrow();
    PlayerAvatarBase::InitializeShadowType(shadowType);
}
void PlayerAvatar::OnInitVisible() {
    PlayerAvatarBase::OnInitVisible();
    m_SupportCameraAction = true;
}

void PlayerAvatar::Update() {
    PlayerAvatarBase::Update();
    UpdateTailCommand();
    CheckUpMount();
    PlayRunAudio();
}

void PlayerAvatar::OnRecycle(bool onDestroy) {
    MsgDispatcher::RemoveEventListener(GlobalEventType::EVT_ENTITY_UNSELECTABLE,
                                       {this, &PlayerAvatar::OnEntityUnselectable});
    SceneModel_M3::onAreaRegionChanged.Remove({this, &PlayerAvatar::OnAreaRegionChanged});
    if (ShadowMgr* shadows = ShadowMgr::Instance()) shadows->StopFollowing(creaturePtr());
    StopRunAudio();
    PlayerAvatarBase::OnRecycle(onDestroy);
}

LoadModule* PlayerAvatar::loadModule() {
    LoadModule* loads = PlayerAvatarBase::loadModule();
    if (loads) loads->isEveryFrame = true;
    return loads;
}
bool PlayerAvatar::isProjectShadowEnabled() const {
    return OptionInterface::EnablePlayerShadow();
}

// ---- attributes

void PlayerAvatar::OnStateChange(int new_value, int old_value) {
    PlayerAvatarBase::OnStateChange(new_value, old_value);
    if (old_value & ~new_value & eEntityState::esGather) {
        if (RunningMainCommandType() == int(eCommandType::eCollectCommand)) StopMainCommand();
        OnEntityEvent(eEntityEvent::eStopCollection);
    }
    TellGlobally(GlobalEventType::EVT_PLAYER_STATE_CHANGE, {new_value, old_value});
}

bool PlayerAvatar::IntAttrChangeHandler(int key, int old_value) {
    const bool isDone = PlayerAvatarBase::IntAttrChangeHandler(key, old_value);
    const int now = GetAttrInt(key);
    if (key == creature_def::P_STAND_POINT && now != old_value && RefreshCamp()) InitMonsterCamp();
    const eHUD_DisplayFlag bar =
        HUD_HP_DisplayFlag == eHUD_DisplayFlag::eDontCare ? HUD_Name_DisplayFlag : HUD_HP_DisplayFlag;
    if (key == creature_def::P_MP && now < old_value && bar != eHUD_DisplayFlag::eNever) sign().ShowHPBar(false);
    return isDone;
}

bool PlayerAvatar::UIntAttrChangeHandler(int key, uint32_t old_value) {
    const bool isDone = PlayerAvatarBase::UIntAttrChangeHandler(key, old_value);
    const bool decides = key == actor_def::P_PK_MOD || key == actor_def::P_SOCIAL || key == actor_def::P_TEAM_ID;
    if (decides && GetAttrUInt(key) != old_value) RefreshCamp();
    return isDone;
}

void PlayerAvatar::OnUlongChange(int key, uint64_t new_value, uint64_t old_value) {
    PlayerAvatarBase::OnUlongChange(key, new_value, old_value);
    if (key == actor_def::P_GUILD_ID && new_value != old_value) RefreshCamp();
}

void PlayerAvatar::FlushStealthState() {
    const StealthShowType wanted = m_IsStealth ? StealthShowType::eTransparent : StealthShowType::eOther;
    if (std::exchange(m_StealthShowType, wanted) == wanted) return;
    if (m_IsStealth)
        buffs().StopBufferEffectByStealth();
    else
        stateEffect()->RebuildEffectState();
    mount().ShowMount(!m_IsStealth);
}

}  // namespace client
