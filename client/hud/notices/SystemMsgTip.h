// The window of all notices except those at the lower edge. It passes each notice to the part that shows it, and hides
// the marquee while system notices show.
//
//     SystemTips::Instance().AddPlayerWarnNotify("Your bag is full");       // works whether the window is open or not
#pragma once

#include "client/gui/windows/CSGUIWindowBase.h"
#include "client/hud/MessageTips.h"
#include "client/hud/notices/AdvanceTip.h"
#include "client/hud/notices/FightChangeTip.h"
#include "client/hud/notices/HorseRaceLamp.h"
#include "client/hud/notices/LevelTip.h"
#include "client/hud/notices/SystemMsgTipMult.h"
#include "client/hud/notices/SystemWarnTip.h"

namespace client {

class SystemMsgTip : public CSGUIWindowBase, public SystemTips {
public:
    Ref<HorseRaceLamp> _horseRaceLamp;
    Ref<SystemWarnTip> _systemNotify;
    Ref<SceneObject> _playerNotify, _playerWarnNotify;  // each has an ISystemTipRoot component that shows the notices
    Ref<SystemMsgTipMult> _playerAttrChange;
    Ref<SealTip> _sealTip;
    Ref<SystemWarnTipEx> _WarnTipXY;
    Ref<FightChangeTip> _FightTip, _PetFightTip;
    Ref<AdvanceTip> _AdvanceTipXY;

    void PushMsgToLamp(const std::string& msg) override;
    void AddSystemNotify(const std::string& msg, bool mergeMsg) override;
    void AddPlayerNotify(const std::string& msg, bool mergeMsg) override;
    void AddPlayerWarnNotify(const std::string& msg) override;
    void AddPlayerWarnNotifyXY(const std::string& message, const Vec3& position) override;
    void AddAttrChangeNotify(const std::string& msg) override;
    void AddSealTip(const std::string& msg) override;
    void AddFightTip(int64_t newvalue, int64_t oldvalue) override;
    void ResetFightTipValue() override;
    void AddPetFightTip(int64_t newvalue, int64_t oldvalue) override;
    void ResetPetFightTipValue() override;
    void AddAdvanceTipXY(const std::string& message, const Vec3& position, int index) override;
    void ClearAdvanceTipXY() override;
    void ClearAllMsg() override;

    void Awake() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(SystemMsgTip, (CSGUIWindowBase),
                         (_horseRaceLamp, _systemNotify, _playerNotify, _playerWarnNotify, _playerAttrChange, _sealTip,
                          _WarnTipXY, _FightTip, _PetFightTip, _AdvanceTipXY),
                         (), ())

private:
    void FixedNoticeShowOver();

    Ref<ISystemTipRoot> m_PlayerNotify, m_PlayerWarnNotify;
};

}  // namespace client
