#include "client/entity/hudrules/HUDRuleTypes.h"

#include "client/entity/hudrules/ComponentConditions.h"
#include "client/entity/hudrules/HPBarColours.h"
#include "client/entity/hudrules/HUDCanvasConditionConfig.h"
#include "client/entity/hudrules/HUDHelpers.h"
#include "client/entity/hudrules/NameColours.h"
#include "client/entity/hudrules/NamesAndLevels.h"
#include "engine/core/Type.h"
#include "engine/render/rig/CameraRig.h"

namespace client {

void RegisterHUDRuleTypes() {
    Register<AttackState_Condition>("CSGUI.AttackState_Condition");
    Register<CompareAttrValue_Condition>("CSGUI.CompareAttrValue_Condition");
    Register<GoodEvil_Condition>("CSGUI.GoodEvil_Condition");
    Register<HideComponentNode_Condition>("CSGUI.HideComponentNode_Condition");
    Register<HPBar_FriendCondition>("CSGUI.HPBar_FriendCondition");
    Register<HPBar_TeamCondition>("CSGUI.HPBar_TeamCondition");
    // Must run before the displays are updated.
    Register<HUDCanvasConditionConfig>("HUDCanvasConditionConfig").Order(LateOrder::CameraReader - 1);
    Register<HUDCondition>("CSGUI.HUDCondition");
    Register<HUDConditionAsset>("CSGUI.HUDConditionAsset");
    Register<HUDConditionCommon>("CSGUI.HUDConditionCommon");
    Register<HUDHelpersTester>("HUDHelpersTester");
    Register<Monster_HideCondition>("CSGUI.Monster_HideCondition");
    Register<MonsterNameColor_Condition>("CSGUI.MonsterNameColor_Condition");
    Register<Name_RestoreCondition>("CSGUI.Name_RestoreCondition");
    Register<NameColor_CampCondition>("CSGUI.NameColor_CampCondition");
    Register<NameColor_Condition>("CSGUI.NameColor_Condition");
    Register<NameColorCompareAttrValue_Condition>("CSGUI.NameColorCompareAttrValue_Condition");
    Register<Scene_StandPointCondition>("CSGUI.Scene_StandPointCondition");
    Register<VisibleComponentCompareAttrValue_Condition>("CSGUI.VisibleComponentCompareAttrValue_Condition");
}

}  // namespace client
