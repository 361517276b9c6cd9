// Every operation that the game's scripts use, by its name.
#include "tests/script/ScriptWorld.h"

namespace client {
namespace {

constexpr std::pair<const char*, const char*> facades[]{
    {"EntityInterface", R"(
     GenerateClientHandle NewPlayerAttr NewMonsterAttr GenMonsterAttr GenClientDropAttr CreateClientEntity
     CreateEntity RemoveClientEntity RemoveAllClientEntity EntityEvalFunction_DefineBoolFunction
     EntityEvalFunction_DefineInt32Function EntityEvalFunction_DefineDoubleFunction
     EntityEvalFunction_DefineStringFunction EvalFunctionGlobalVariable_DefineInt
     EvalFunctionGlobalVariable_DefineIntArray EntityEvalFunction_InitGlobalVariableCount
     EvalFunctionGlobalVariable_DefineGlobalInt32Array EvalFunctionGlobalVariable_DefineGlobalDoubleArray
     EvalFunctionGlobalVariable_DefineGlobalInt64Array EvalFunctionGlobalVariable_DefineGlobalStringArray
     EntityManager_SetLuaFunctionWithStringArray EntityManager_SetLuaFunctionWithIntArray Creature_GetPosition2D
     Creature_GetPosition3D Creature_GetForward Creature_GetRight Creature_TransformPoint Creature_GetPositionXZ
     Creature_DetectGround Creature_MoveTowardGround Creature_GetBoundBottom Creature_SetCollider2DFlag
     Creature_SetOnGround Creature_SetPosition2D Creature_GetThisTransform Creature_HideHUDDisplay
     Creature_RefreshHUDDisplay Creature_SetHUDChildProgress Creature_StartBehaviorTree Creature_DisableBehaviorTree
     Creature_RestartBehaviorTree Creature_InitAttrShouldSendToLua Creature_SetAttrShouldSendToLua
     Creature_SetAlwaysVisible Creature_SetOutfitInVisible Creature_IsChatDialogueAvailable Creature_CommandAny
     Creature_Distance2CurrentTarget Creature_CurrentTarget Creature_SetAIStateEventCallback
     Creature_SetTargetSortOrderFunc SetGetEffectIDFunc SetIsSkillUsable Creature_SetSelectable
     Creature_GetSelectable Creature_GetSelectableWithLogic Creature_SetSelectableWithLogic
     Creature_TemporaryDisableSelection Creature_IsSelectable Creature_OnSelected Creature_OnDeselected
     Creature_isClientControl Creature_isClientControl_set Creature_IsWalking Creature_CurrentAnimationID
     Creature_IsAnimationIdle Creature_disableBuff Creature_disableBuff_set Creature_attackSpeedRatio
     Creature_attackSpeedRatio_set Creature_skipFrustumCull Creature_skipFrustumCull_set Creature_disableEffect
     Creature_disableEffect_set Creature_CurrentAIState Creature_IsRunningMainCommand Creature_IsRunningMoveCommand
     Creature_RunningMainCommandType Creature_IsChatDialogueCool Creature_logicState Creature_logicState_set
     Creature_CanWalk Creature_MoveSpeed Creature_MoveSpeed_set Creature_IsMoving Creature_IsMoving_set
     Creature_TurnSpeed Creature_TurnSpeed_set Creature_IsDead Creature_IsNetworkStateBattle
     Creature_radiusForSkillCollision Creature_Dir Creature_Dir_set Creature_TargetDir Creature_TargetDir_set
     Creature_CampValue Creature_CampValue_set Creature_collisionRadius SetHandlePKModeInPlinthFlag
     SetOnMainPlayerPKModeChanged HandleMainPlayerChangePKModePlinth PKModeControlGetCampType
     SetEntityCampValueWithOwner RefreshAllPetCampValueAndHUD RefreshPetCampValueAndHUD
     RefreshPetCampValueAndHUD_Impl CreateSetEntityCampCheckFunc SetEntityCampValue SetEntityCampValueWithLuaFunc
     SetMonsterCampValue RefreshHUDCondition SetEntityResultAttr EntityToLuaTable GetEntityAttr CollideClosestEntity
     CollideEntity HasEntityOfType IsCreatureValid GetMonster GetHumanMonster GetCollectableCreature
     GetCollectableMapObject GetPlayerAvatar GetOtherPlayer GetOtherPet GetPlayerPet Creaute_NearbyPosition
     Creature_AddBuff Creature_RemoveBuff Creature_StartBuffEffect Creature_EndBuffEffect Creature_TestBuffer
     AddOtherPlayerbufferStructFromJson SetEntityDataControl SetEntityBuffControl EntityCullManager_Intialize
     EntityCullManager_EnableBlockRule EntityCullManager_EnableCullRule EntityCullManager_SetBlockRule
     EntityCullManager_SetMonsterCullRule EntityCullManager_SetMonsterCullTypes
     EntityCullManager_SetOtherPlayerCullRule EntityAttrCondition_ApplyRules EntityCullManager_SetIsCullAllEntity
     EntityCullManager_EnabledCull EntityCullManager_SetEntityCreateCondition EntityCullManager_SetIsQueueCullVisible
     EntityCullManager_SetCullVisibleInterval EntityCullManager_SetQueueVisibleFilterTypes
     EntityCullManager_IsCullSkill EntityCullManager_cullForwardOffset EntityCullManager_ApplyCull
     PlayerAvatarControl_SetTeleportDisabled PlayerAvatarControl_SetAllTeleportDisabled
     PlayerAvatarControl_SetTeleportCheckIntervals SetCancelSelectDistance ClearCurrentSelectEffect SetPlayerAvatar
     SetPlayerAvatarAttr PlayerAvatar_StartAIModule PlayerAvatar_StopAIModule PlayerAvatar_StartNormalAttack
     PlayerAvatar_StopNormalAttack KillAllEntities KillEntity HookCreature HookCreatureByAddQueue UnHookCreature
     UnHookAll EntityManager_OnEntityTeleport SetEntityBehaviorEvent SetEntityCollideFilterLuaFunc
     SetSkillCollideHeight)"},
    {"GameInterface", R"(
     GetPlayerLockedHandle SetPlayerLockedHandle Player_FindClosestEntity Player_FindClosestEntityHandle
     EntityManager_FindClosestEntity EntityManager_FindClosestEntityHandle Player_IsEnemy Player_IsAttackable
     PlayerTargetNextEnemy PlayerTargetNextEnemyEx GetSceneObjectHandleFromGameObject GetDropObjectCount
     ChangeMainPlayerName EntityDetector_StartCheck EntityDetector_StopCheck EntityDetector_PauseCheck UpdateSkill
     CleanupSkill PlayerUseSkillSlot PlayerSetSkillUserOrder GetBuffDesc SendHorseLampMessage SendSystemNotify
     SendSystemNotifyMergeMsg SendPlayerNotify SendPlayerNotifyMergeMsg SendPlayerNotifyBottom
     SendPlayerNotifyMergeMsgBottom SendPlayerWarning SendPlayerWarnNotifyXY SendAttrChangeNotify SendSealTip
     SendFightTip ResetFightTipValue SendPetFightTip ResetPetFightTipValue SendAdvanceTipXY ClearAdvanceTipXY
     ClearBottomMsgTip ClearSystemMsgTip ClearAllMsg RefreshAllEntityHUDCondition EnableHUDNameCondition
     EnableHUDHpbarCondition ResetHUDCondition Define_GenericEvalIntFunction_1Int Define_GenericEvalIntFunction_2Int
     Define_GenericEvalIntFunction_3Int CallScriptGameState SoundManager_PlayBgMusic SoundManager_PlayBgMusicOverlay
     SoundManager_StopBgMusic SoundManager_PlayEffect SoundManager_PlayPreloadEffect SoundManager_StopEffect
     SoundManager_StopEffectGroup SoundManager_StopAllEffect SoundManager_MaskSkillSoundSetting SoundManager_SetMute
     SoundManager_IsMute SoundManager_SetVolume SoundManager_SetVolumeWithFade SoundManager_SetBgMusicMute
     SoundManager_SetSoundEffectMute SoundManager_SetBgMusicVolume SoundManager_SetSoundEffectVolume
     SoundManager_InitScene IsJoyMove ResetWalkToAngleSet PlayerSendNextPosToServer EnablePlayerInput SetupMapCamera
     SetGrayScaleEnable SetCameraXAxisValue SetCameraYAxisValue SetCameraAxisValue SetLookAtXZWithUICameraIndex
     ForceSerachVirtualCameraPosition AutomendCamera EnableAreaTriggerBehavior SetGlobalLOD SetGlobalLODDefaultValue
     PlayBehaviorTreeWithTag PlayBehaviorTreeWithGameObject GetBehaviorTreeWithGroup SetBehaviorTreeStringValue
     SetBehaviorTreeFloatValue ActiveGameObjectsWithTag TranslateFileName ReadEncodeFileInStreamingAssets
     ReadEncodeFileInWritable GenMD5 InitGCloudVoice GetGCloudVoiceApplyState SetBackgroundLoadingPriority
     AddScreenSaverModeSet GetCurrentInternetReachability Profiler_Enable ProfilerSample_Init SetSkinWeights
     GetSystemMemorySize GetProcessorFrequency GetDeviceModel GetDeviceUniqueIdentifier GetBatteryInfo
     GetOperatingSystem GetScreenRefreshRate SetScreenRefreshRate AddEntityEventListener RemoveEntityEventListener)"},
    {"EffectInterface", R"(
     PlayEffect_Creature_Position PlayEffect_Creature_Transform EntityPlayEffect PlayEffect_Creature_Follow
     PlayEffect_Player_Position PlayEffect_Player_Transform PlayEffect_Player_Follow PlayEffect_World
     PlayEffect_WorldXZ PlayEffect PlayEffect_UI PlayEffect_UIEX PlayEffect_UIByMark PlayEffect_UIEXByMark
     PlayEffectMove SleepEffect StopEffect StopEffectByMark StopEffectByMarkList GetEffect GetEffectTransform
     SetEffect SetEffectLocal CollectEffect SetDowloadEffectOfLayer GetModelBackgroundEffectIDs)"},
    {"OptionInterface", R"(
     Initialize SetEntityTypeSupportMPBar IsEntityTypeSupportMPBar InitGraphicsQuality SetGraphicsQuality
     SetQualitySettingLevel SetTemperatureSettings SetTargetFrameRate GetTargetFrameRate SetShaderKeyword
     OtherCullRules_SetEnableEffectRuleEntityType OtherCullRules_SetEnableEffectRuleMonsterType
     OtherCullRules_SetDisableEffectRuleMonsterTypeID OtherCullRules_ApplyEffectRule OtherCullRules_ApplyOutfitRule
     SetMonsterTypesAboutTried SetAssetCacheParam SetMapManagerOptions DynamicResolutionManager_SetResizeBuffers
     DynamicResolutionManager_GetLatestTimings PerformanceInterface_Enable PerformanceInterface_ResetFPSCounter
     PerformanceInterface_GetFrameTimeCounter)"},
    {"SceneInterface", R"(
     LoadSceneMap Load_SceneData SetSceneCamera HideSceneTriggerEffects LoadGameObjectToScene EnableSwitchSceneEffect
     SetLOD SetHighestLOD SetLowestLOD SetSceneAllReady PreloadModelAssetList PreloadEffectAssetList
     PlayWeatherSoundEffect StopWeatherSoundEffect ResetCameraPositionNow LoadEmptySceneInSingleMode)"},
};

TEST(FacadesTest, ScriptsFindAllOperations) {
    ScriptWorld client;
    client.Start();
    for (auto [facade, names] : facades)
        EXPECT_EQ(client.Eval(fmt::format(R"((function(facade, names)
                      local missing = ""
                      for name in names:gmatch("%S+") do
                          if type(facade[name]) ~= "function" then missing = missing .. " " .. name end
                      end
                      return missing
                  end)(Lua.{}, [[{}]]))",
                                          facade, names)),
                  "")
            << facade;
    EXPECT_EQ(client.Eval(R"((function(names)
        local missing = ""
        for name in names:gmatch("%S+") do if type(CS[name]) ~= "function" then missing = missing .. " " .. name end end
        return missing
    end)([[SendNetPacket BindUIWidge BindWindow SpawnCreature CreatureSetTable CreateNPC CreateOtherPlayer CreatePlayer entity_buffs_totable entity_effs_totable entity_attr_totable entity_handle_totable FindEntity FindClosestEntity FindClosestEntityByID TableToObjectArray GameInterface_InitWithNetSkillList GameInterface_Creature_InitWithNetSkillList GameInterface_Creature_UpdateEntitySkill GameInterface_Creature_UpdateWithNetSkillList DetectEntityInCircle DetectEntityInRect DetectEntityInFan]]))"),
              "");
}

}  // namespace
}  // namespace client
