// The local player's life, and what is around him.
#include "client/entity/kinds/PlayerAvatar.h"

#include "client/actor/bones/DynamicBoneInclusion.h"
#include "client/actor/model/Actor.h"
#include "client/common/KilnUtility.h"
#include "client/entity/creature/TellGlobally.h"
#include "client/entity/culling/CullModule.h"
#include "client/entity/looks/LoadModule.h"
#include "client/entity/models/PlayerAvatarModel.h"
#include "client/frame/config/OptionInterface.h"
#include "client/render/shadow/ShadowMgr.h"
#include "client/scene/SceneModel_M3.h"

namespace client {

PlayerAvatar::PlayerAvatar()
    : CheckEntityInRangeTypo(EntityDefines::EnemyPlayerCampValue | EntityDefines::EnemyNPCValue) {}

// ---- his life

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

void PlayerAvatar::OnRecycle(bool onDestroy) {
    MsgDispatcher::RemoveEventListener(GlobalEventType::EVT_ENTITY_UNSELECTABLE,
                                       {this, &PlayerAvatar::OnEntityUnselectable});
    SceneModel_M3::onAreaRegionChanged.Remove({this, &PlayerAvatar::OnAreaRegionChanged});
    if (ShadowMgr* shadows = ShadowMgr::Instance()) shadows->StopFollowing(creaturePtr());
    StopRunAudio();
    PlayerAvatarBase::OnRecycle(onDestroy);
}

void PlayerAvatar::Update() {
    PlayerAvatarBase::Update();
    UpdateTailCommand();
    CheckUpMount();
    PlayRunAudio();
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
void PlayerAvatar::OnInitVisible() {
    PlayerAvatarBase::OnInitVisible();
    m_SupportCameraAction = true;
}

LoadModule* PlayerAvatar::loadModule() {
    LoadModule* loads = PlayerAvatarBase::loadModule();
    if (loads) loads->isEveryFrame = true;
    return loads;
}
bool PlayerAvatar::isProjectShadowEnabled() const {
    return OptionInterface::EnablePlayerShadow();
}

// ---- around him

void PlayerAvatar::AddFormation() {
    ActorFormation& formation = sceneObject().GetOrAddComponent<ActorFormation>();
    constexpr int ahead = 1, beside = 0, behind = 2;
    for (float x : {0.0f, -2.0f, 2.0f}) formation.AddPoint(x, 2, ahead);
    for (float x : {-2.0f, 2.0f}) formation.AddPoint(x, 0, beside);
    for (float x : {0.0f, -2.0f, 2.0f}) formation.AddPoint(x, -2, behind);
}
const std::vector<FormationUnit>& PlayerAvatar::CapturePosition(const Vec3& target) {
    return GetComponent<ActorFormation>()->CapturePosition(target);
}

void PlayerAvatar::OnAreaRegionChanged() {
    if (IEntityModule* steps = GetEntityModule(EntityModuleType::FootStepModule)) steps->OnReset();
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
    if (key == creature_def::P_MP && now < old_value && bar != eHUD_DisplayFlag::eNever) ShowHPBar(false);
    return isDone;
}

void PlayerAvatar::FlushStealthState() {
    const StealthShowType wanted = m_IsStealth ? StealthShowType::eTransparent : StealthShowType::eOther;
    if (std::exchange(m_StealthShowType, wanted) == wanted) return;
    if (m_IsStealth)
        StopBufferEffectByStealth();
    else
        stateEffect()->RebuildEffectState();
    ShowMount(!m_IsStealth);
}

}  // namespace client
