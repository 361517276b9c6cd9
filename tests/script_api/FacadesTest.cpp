// Every operation that the game's scripts use, by its name and by how many arguments each of its forms takes.
#include "tests/script/ScriptWorld.h"

namespace client {
namespace {

using Names = std::pair<const char*, const char*>;

constexpr Names operations[]{
    {"Lua.EntityInterface", R"(
     GenerateClientHandle/0 NewPlayerAttr/0 NewMonsterAttr/0 GenMonsterAttr/7 GenClientDropAttr/7
     CreateClientEntity/2,2,3,3 CreateEntity/2,3 RemoveClientEntity/2,2 RemoveAllClientEntity/0
     EntityEvalFunction_DefineBoolFunction/3 EntityEvalFunction_DefineInt32Function/3
     EntityEvalFunction_DefineDoubleFunction/3 EntityEvalFunction_DefineStringFunction/3
     EvalFunctionGlobalVariable_DefineInt/3 EvalFunctionGlobalVariable_DefineIntArray/3
     EntityEvalFunction_InitGlobalVariableCount/1 EvalFunctionGlobalVariable_DefineGlobalInt32Array/2
     EvalFunctionGlobalVariable_DefineGlobalDoubleArray/2 EvalFunctionGlobalVariable_DefineGlobalInt64Array/2
     EvalFunctionGlobalVariable_DefineGlobalStringArray/2 EntityManager_SetLuaFunctionWithStringArray/1
     EntityManager_SetLuaFunctionWithIntArray/1 Creature_GetPosition2D/1 Creature_GetPosition3D/1
     Creature_GetForward/1 Creature_GetRight/1 Creature_TransformPoint/4 Creature_GetPositionXZ/1
     Creature_DetectGround/1,3 Creature_MoveTowardGround/1 Creature_GetBoundBottom/1 Creature_SetCollider2DFlag/2
     Creature_SetOnGround/3 Creature_SetPosition2D/4 Creature_GetThisTransform/1 Creature_HideHUDDisplay/2
     Creature_RefreshHUDDisplay/3 Creature_SetHUDChildProgress/6 Creature_StartBehaviorTree/2
     Creature_DisableBehaviorTree/3 Creature_RestartBehaviorTree/2 Creature_InitAttrShouldSendToLua/2
     Creature_SetAttrShouldSendToLua/2 Creature_SetAlwaysVisible/5 Creature_SetOutfitInVisible/2
     Creature_IsChatDialogueAvailable/1 Creature_CommandAny/4,6 Creature_Distance2CurrentTarget/1
     Creature_CurrentTarget/1 Creature_SetAIStateEventCallback/6 Creature_AddAIStateLua/5 Creature_SetTargetSortOrderFunc/4
     SetGetEffectIDFunc/2 SetIsSkillUsable/2 Creature_SetSelectable/2,4 Creature_GetSelectable/2
     Creature_GetSelectableWithLogic/1 Creature_SetSelectableWithLogic/2 Creature_TemporaryDisableSelection/2
     Creature_IsSelectable/1 Creature_OnSelected/1 Creature_OnDeselected/1 SetHandlePKModeInPlinthFlag/1
     SetOnMainPlayerPKModeChanged/1 HandleMainPlayerChangePKModePlinth/2 PKModeControlGetCampType/2
     SetEntityCampValueWithOwner/2 RefreshAllPetCampValueAndHUD/3 RefreshPetCampValueAndHUD/4
     RefreshPetCampValueAndHUD_Impl/3 CreateSetEntityCampCheckFunc/4 SetEntityCampValue/8
     SetEntityCampValueWithLuaFunc/2 SetMonsterCampValue/0,1 RefreshHUDCondition/0,1 SetEntityResultAttr/2
     EntityToLuaTable/3 GetEntityAttr/3 CollideClosestEntity/6 CollideEntity/7 HasEntityOfType/1 IsCreatureValid/1
     GetMonster/1 GetHumanMonster/1 GetCollectableCreature/1 GetCollectableMapObject/1 GetPlayerAvatar/1
     GetOtherPlayer/1 GetOtherPet/1 GetPlayerPet/1 Creaute_NearbyPosition/1 Creature_AddBuff/3,4,4
     Creature_RemoveBuff/2 Creature_StartBuffEffect/2 Creature_EndBuffEffect/2 Creature_TestBuffer/2
     AddOtherPlayerbufferStructFromJson/2 SetEntityDataControl/3 SetEntityBuffControl/4 EntityCullManager_Intialize/1
     EntityCullManager_EnableBlockRule/2 EntityCullManager_EnableCullRule/2 EntityCullManager_SetBlockRule/4
     EntityCullManager_SetMonsterCullRule/5 EntityCullManager_SetMonsterCullTypes/1
     EntityCullManager_SetOtherPlayerCullRule/5 EntityAttrCondition_ApplyRules/2
     EntityCullManager_SetIsCullAllEntity/2 EntityCullManager_EnabledCull/1
     EntityCullManager_SetEntityCreateCondition/2 EntityCullManager_SetIsQueueCullVisible/1
     EntityCullManager_SetCullVisibleInterval/1 EntityCullManager_SetQueueVisibleFilterTypes/1
     EntityCullManager_IsCullSkill/1 EntityCullManager_cullForwardOffset/1 EntityCullManager_ApplyCull/1,1
     PlayerAvatarControl_SetTeleportDisabled/3 PlayerAvatarControl_SetAllTeleportDisabled/1
     PlayerAvatarControl_SetTeleportCheckIntervals/2 SetCancelSelectDistance/2 ClearCurrentSelectEffect/0
     SetPlayerAvatar/1 SetPlayerAvatarAttr/1 PlayerAvatar_StartAIModule/4 PlayerAvatar_StopAIModule/0
     PlayerAvatar_StartNormalAttack/0 PlayerAvatar_StopNormalAttack/0 KillAllEntities/0 KillEntity/1 HookCreature/6
     HookCreatureByAddQueue/5 UnHookCreature/2 UnHookAll/3 EntityManager_OnEntityTeleport/1 SetEntityBehaviorEvent/1
     SetEntityCollideFilterLuaFunc/1 SetSkillCollideHeight/1 Creature_isClientControl/1 Creature_isClientControl_set/2
     Creature_IsWalking/1 Creature_CurrentAnimationID/1 Creature_IsAnimationIdle/1 Creature_disableBuff/1
     Creature_disableBuff_set/2 Creature_attackSpeedRatio/1 Creature_attackSpeedRatio_set/2 Creature_skipFrustumCull/1
     Creature_skipFrustumCull_set/2 Creature_disableEffect/1 Creature_disableEffect_set/2 Creature_CurrentAIState/1
     Creature_IsRunningMainCommand/1 Creature_IsRunningMoveCommand/1 Creature_RunningMainCommandType/1
     Creature_IsChatDialogueCool/1 Creature_logicState/1 Creature_logicState_set/2 Creature_CanWalk/1
     Creature_MoveSpeed/1 Creature_MoveSpeed_set/2 Creature_IsMoving/1 Creature_IsMoving_set/2 Creature_TurnSpeed/1
     Creature_TurnSpeed_set/2 Creature_IsDead/1 Creature_IsNetworkStateBattle/1 Creature_radiusForSkillCollision/1
     Creature_Dir/1 Creature_Dir_set/2 Creature_TargetDir/1 Creature_TargetDir_set/2 Creature_CampValue/1
     Creature_CampValue_set/2 Creature_collisionRadius/1)"},
    {"Lua.GameInterface", R"(
     GetPlayerLockedHandle/0 SetPlayerLockedHandle/2 Player_FindClosestEntity/2 Player_FindClosestEntityHandle/2
     EntityManager_FindClosestEntity/3 EntityManager_FindClosestEntityHandle/3 Player_IsEnemy/1 Player_IsAttackable/1
     PlayerTargetNextEnemy/1 PlayerTargetNextEnemyEx/2 GetSceneObjectHandleFromGameObject/1 GetDropObjectCount/0
     ChangeMainPlayerName/2 EntityDetector_StartCheck/6 EntityDetector_StopCheck/1 EntityDetector_PauseCheck/2
     UpdateSkill/2 CleanupSkill/0 PlayerUseSkillSlot/2 PlayerSetSkillUserOrder/2 GetBuffDesc/3 SendHorseLampMessage/1
     SendSystemNotify/1 SendSystemNotifyMergeMsg/1 SendPlayerNotify/1 SendPlayerNotifyMergeMsg/1
     SendPlayerNotifyBottom/1 SendPlayerNotifyMergeMsgBottom/1 SendPlayerWarning/1 SendPlayerWarnNotifyXY/2
     SendAttrChangeNotify/1 SendSealTip/1 SendFightTip/2 ResetFightTipValue/0 SendPetFightTip/2
     ResetPetFightTipValue/0 SendAdvanceTipXY/3 ClearAdvanceTipXY/0 ClearBottomMsgTip/0 ClearSystemMsgTip/0
     ClearAllMsg/0 RefreshAllEntityHUDCondition/0 EnableHUDNameCondition/2 EnableHUDHpbarCondition/2
     ResetHUDCondition/0 Define_GenericEvalIntFunction_1Int/3 Define_GenericEvalIntFunction_2Int/3
     Define_GenericEvalIntFunction_3Int/3 CallScriptGameState/3 SoundManager_PlayBgMusic/1
     SoundManager_PlayBgMusicOverlay/1 SoundManager_StopBgMusic/0 SoundManager_PlayEffect/4
     SoundManager_PlayPreloadEffect/1 SoundManager_StopEffect/1 SoundManager_StopEffectGroup/1
     SoundManager_StopAllEffect/0 SoundManager_MaskSkillSoundSetting/2 SoundManager_SetMute/2 SoundManager_IsMute/1
     SoundManager_SetVolume/2 SoundManager_SetVolumeWithFade/2 SoundManager_SetBgMusicMute/1
     SoundManager_SetSoundEffectMute/1 SoundManager_SetBgMusicVolume/1 SoundManager_SetSoundEffectVolume/1
     SoundManager_InitScene/0 IsJoyMove/0 ResetWalkToAngleSet/0 PlayerSendNextPosToServer/1 EnablePlayerInput/1
     SetupMapCamera/1,2 SetGrayScaleEnable/1 SetCameraXAxisValue/1 SetCameraYAxisValue/1 SetCameraAxisValue/2
     SetLookAtXZWithUICameraIndex/1 ForceSerachVirtualCameraPosition/0 AutomendCamera/2 EnableAreaTriggerBehavior/2
     SetGlobalLOD/1 SetGlobalLODDefaultValue/1 PlayBehaviorTreeWithTag/3 PlayBehaviorTreeWithGameObject/2
     GetBehaviorTreeWithGroup/2 SetBehaviorTreeStringValue/4 SetBehaviorTreeFloatValue/4 ActiveGameObjectsWithTag/2
     TranslateFileName/1 ReadEncodeFileInStreamingAssets/1 ReadEncodeFileInWritable/1 GenMD5/1 InitGCloudVoice/0
     GetGCloudVoiceApplyState/0 SetBackgroundLoadingPriority/1 AddScreenSaverModeSet/1
     GetCurrentInternetReachability/0 Profiler_Enable/1 ProfilerSample_Init/2 SetSkinWeights/1 GetSystemMemorySize/0
     GetProcessorFrequency/0 GetDeviceModel/0 GetDeviceUniqueIdentifier/0 GetBatteryInfo/0 GetOperatingSystem/0
     GetScreenRefreshRate/0 SetScreenRefreshRate/1 AddEntityEventListener/6 RemoveEntityEventListener/1)"},
    {"Lua.EffectInterface", R"(
     PlayEffect_Creature_Position/4 PlayEffect_Creature_Transform/6 EntityPlayEffect/3 PlayEffect_Creature_Follow/4
     PlayEffect_Player_Position/4 PlayEffect_Player_Transform/6 PlayEffect_Player_Follow/4 PlayEffect_World/5
     PlayEffect_WorldXZ/5 PlayEffect/4 PlayEffect_UI/6 PlayEffect_UIEX/7 PlayEffect_UIByMark/6 PlayEffect_UIEXByMark/6
     PlayEffectMove/9 SleepEffect/2 StopEffect/1 StopEffectByMark/1 StopEffectByMarkList/1 GetEffect/1
     GetEffectTransform/1 SetEffect/4,5 SetEffectLocal/4,5 CollectEffect/1 SetDowloadEffectOfLayer/2
     GetModelBackgroundEffectIDs/2)"},
    {"Lua.OptionInterface", R"(
     Initialize/0 SetEntityTypeSupportMPBar/1 IsEntityTypeSupportMPBar/1 InitGraphicsQuality/1 SetGraphicsQuality/1
     SetQualitySettingLevel/2 SetTemperatureSettings/1 SetTargetFrameRate/1 GetTargetFrameRate/0 SetShaderKeyword/2
     OtherCullRules_SetEnableEffectRuleEntityType/1 OtherCullRules_SetEnableEffectRuleMonsterType/1
     OtherCullRules_SetDisableEffectRuleMonsterTypeID/1 OtherCullRules_ApplyEffectRule/1
     OtherCullRules_ApplyOutfitRule/2 SetMonsterTypesAboutTried/1 SetAssetCacheParam/4 SetMapManagerOptions/2
     DynamicResolutionManager_SetResizeBuffers/1 DynamicResolutionManager_GetLatestTimings/0
     PerformanceInterface_Enable/3 PerformanceInterface_ResetFPSCounter/0 PerformanceInterface_GetFrameTimeCounter/0)"},
    {"Lua.HUDInterface", R"(
     ChangeHUDOption/4)"},
    {"Lua.SceneInterface", R"(
     LoadSceneMap/8 Load_SceneData/1 SetSceneCamera/1 HideSceneTriggerEffects/0 LoadGameObjectToScene/3
     EnableSwitchSceneEffect/0 SetLOD/1 SetHighestLOD/0 SetLowestLOD/0 SetSceneAllReady/1 PreloadModelAssetList/1
     PreloadEffectAssetList/1 PlayWeatherSoundEffect/3 StopWeatherSoundEffect/0 ResetCameraPositionNow/0
     LoadEmptySceneInSingleMode/0)"},
    {"Lua.MessageInterface", R"(
     SendMessage/1,2 SendMessageDelay/1,2 AddEventListener/2 RemoveEventListener/2)"},
    {"Lua.ApplicationInterface", R"(
     SetEventHandleTable/1 ConnectDebugServer/2 SetLogEnabled/1 EscapeURL/1 UnEscapeURL/1)"},
    {"Lua.MemoryInterface", R"(
     OnLowMemory/0 ClearObjectPools/0 GC_Collect/0,4)"},
    {"CS", R"(
     BindUIWidge/2 BindWindow/2 SpawnCreature/4 CreatureSetTable/2 CreateNPC/6 CreateOtherPlayer/5 CreatePlayer/5
     entity_buffs_totable/2 entity_effs_totable/2 entity_attr_totable/3 entity_handle_totable/3 FindEntity/1
     FindClosestEntity/3 FindClosestEntityByID/3 TableToObjectArray/1 GameInterface_InitWithNetSkillList/2
     GameInterface_Creature_InitWithNetSkillList/3 GameInterface_Creature_UpdateEntitySkill/2
     GameInterface_Creature_UpdateWithNetSkillList/1 DetectEntityInCircle/6 DetectEntityInRect/7 DetectEntityInFan/7)"},
};

// What scripts read and write.
constexpr Names values[]{
    {"Lua.EntityInterface", R"(
     entityBehaviorEvent OtherPlayerSwitchPriority OtherPetSwitchPriority)"},
    {"Lua.GameInterface", R"(
     CantWalkNotifyCD GatewayLatency GameServerLatency ClientLatency WaitingForResponse LastLatencySendGameTime
     LastLatencySendUnixTime LatencyTimeout CurrentLatency EnableTimoutCheck HeartBeatTickTimeInterval
     HeartBeatTickTimeStamp PingTime NeverTimeout)"},
    {"Lua.OptionInterface", R"(
     Selection_Shadow_MinRadius Selection_Shadow_MaxRadius FloatTextYOffset PlayerAI_ScheduleSkillLife
     PlayerAI_BreakAI_OnNormalAttack PlayerSkill_BreakToFirstNormalAttack PlayerDisplay_HUD_AttrChange_Delay
     DropObject_ShowNameAboveQuality DropObject_min_proj_dist DropObject_random_range SceneObject_check_canMove_range
     dropLuaWorkInterval defaultClientDropRandomRange defaultClientDropMoneyMinCount defaultClientDropMoneyMaxCount
     defaultClientDropPickupDelay ClientDropObject_random_range Monster_Default_Config_ID Notify_AIHOOK_NOENEMY
     enableAIHookSearchDropObject pickupFirstInHook playerUpMountDistance qualitySettingsLevel qualitySettingsMaxLevel
     CameraEffects_SupportRadialBlur m_EnablePlayerShadow m_EnableEntityShadow m_SupportProjectShadow
     Physics_CastForwardRadiusOffset SkillEffects_CollideEffect_Interval mEntityTypeSupportMPBar
     HUD_COLLECT_MONSTER_ICON_CONDITION Skill_ShiftMoveHeight Max_Tired_Value Monster_Types_About_Tried)"},
};

// A value of another kind is refused by each, and with it nothing runs or changes.
constexpr const char* search = R"lua(
    local nothing = coroutine.create(function() end)
    function UnlikeOperations(facade, names)
        local found = {}
        for name, takes in names:gmatch("(%S+)/(%S+)") do
            local _, text = pcall(facade[name], unpack({}, 1, 40))
            local expected = takes:find(",") and "no form of" or "takes " .. takes .. " arguments"
            if not tostring(text):find(expected, 1, true) then found[#found + 1] = name .. ": " .. tostring(text) end
        end
        return table.concat(found, "\n")
    end
    function UnlikeValues(facade, names)
        local found = {}
        for name in names:gmatch("%S+") do
            local isTaken = pcall(function() facade[name] = nothing end)
            if isTaken then found[#found + 1] = name end
        end
        return table.concat(found, "\n")
    end)lua";

TEST(FacadesTest, ScriptsFindAllOperationsAndValues) {
    ScriptWorld client;
    client.Start();
    client.Run(search);
    for (auto [facade, names] : operations)
        EXPECT_EQ(client.Eval(fmt::format("UnlikeOperations({}, [[{}]])", facade, names)), "") << facade;
    EXPECT_TRUE(client.Eval<bool>("type(CS.SendNetPacket) == 'function'"));  // as many arguments as the message has
    for (auto [facade, names] : values)
        EXPECT_EQ(client.Eval(fmt::format("UnlikeValues({}, [[{}]])", facade, names)), "") << facade;
}

}  // namespace
}  // namespace client
