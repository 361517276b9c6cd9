#include "client/hud/notices/NoticeTypes.h"

#include "client/hud/notices/BottomMsgTip.h"
#include "client/hud/notices/SystemMsgTip.h"
#include "engine/core/Leads.h"

namespace client {

void RegisterNoticeTypes() {
    Register<AdvanceText>("AdvanceText");
    Register<AdvanceTip>("AdvanceTip");
    Register<BottomMsgTip>("BottomMsgTip");
    Register<CSGUIRollingText>("CSGUI.CSGUIRollingText");
    Register<CSGUIRollingTextView>("CSGUI.CSGUIRollingTextView");
    Register<FightChangeTip>("FightChangeTip");
    Leads<FightChangeTip>("sound", {"soundID"});
    Register<FixedNoticePanel>("FixedNoticePanel");
    Register<HorseRaceLamp>("HorseRaceLamp");
    Register<LampText>("LampText");
    Register<LevelTip>("LevelTip");
    Register<SealTip>("SealTip");
    Register<SystemMessageTipBase>("SystemMessageTipBase");
    Register<SystemMessageTipsRollingText>("SystemMessageTipsRollingText");
    Register<SystemMsgTip>("SystemMsgTip");
    Register<SystemMsgTipMult>("SystemMsgTipMult");
    Register<SystemWarnTip>("SystemWarnTip");
    Register<SystemWarnTipEx>("SystemWarnTipEx");
    Register<TipMult>("TipMult");
    Register<TipText>("TipText");
}

}  // namespace client
