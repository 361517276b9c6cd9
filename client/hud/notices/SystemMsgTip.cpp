#include "client/hud/notices/SystemMsgTip.h"

namespace client {

void SystemMsgTip::Awake() {
    Provide(this);
    if (_systemNotify) _systemNotify->SetNoticeShowOver([this] { FixedNoticeShowOver(); });
    if (_playerNotify) m_PlayerNotify = _playerNotify->GetComponent<ISystemTipRoot>();
    if (_playerWarnNotify) m_PlayerWarnNotify = _playerWarnNotify->GetComponent<ISystemTipRoot>();
}
void SystemMsgTip::OnDestroy() {
    if (&Instance() == this) Provide(nullptr);
    CSGUIWindowBase::OnDestroy();
}

// ---- notices; each goes to the part that shows it, or only to the log if the template lacks that part

void SystemMsgTip::AddPlayerNotify(const std::string& msg, bool mergeMsg) {
    m_PlayerNotify ? m_PlayerNotify->AddTip(msg, mergeMsg) : Drop(msg);
}
void SystemMsgTip::AddPlayerWarnNotify(const std::string& msg) {
    m_PlayerWarnNotify ? m_PlayerWarnNotify->AddTip(msg, false) : Drop(msg);
}
void SystemMsgTip::AddPlayerWarnNotifyXY(const std::string& message, const Vec3& position) {
    if (!_WarnTipXY) return Drop(message);
    _WarnTipXY->MsgPosition = position;
    _WarnTipXY->AddTip(message, false);
}
void SystemMsgTip::AddAttrChangeNotify(const std::string& msg) {
    _playerAttrChange ? _playerAttrChange->AddTip(msg, false) : Drop(msg);
}
void SystemMsgTip::AddSealTip(const std::string& msg) {
    _sealTip ? _sealTip->AddTip(msg) : Drop(msg);
}
void SystemMsgTip::AddFightTip(int64_t newvalue, int64_t oldvalue) {
    if (_FightTip) _FightTip->ShowFightChange(newvalue, oldvalue);
}
void SystemMsgTip::ResetFightTipValue() {
    if (_FightTip) _FightTip->ResetValue();
}
void SystemMsgTip::AddPetFightTip(int64_t newvalue, int64_t oldvalue) {
    if (_PetFightTip) _PetFightTip->ShowFightChange(newvalue, oldvalue);
}
void SystemMsgTip::ResetPetFightTipValue() {
    if (_PetFightTip) _PetFightTip->ResetValue();
}
void SystemMsgTip::AddAdvanceTipXY(const std::string& message, const Vec3& position, int index) {
    _AdvanceTipXY ? _AdvanceTipXY->AddTip(message, position, index, false) : Drop(message);
}
void SystemMsgTip::ClearAdvanceTipXY() {
    if (_AdvanceTipXY) _AdvanceTipXY->ClearMsg();
}

// ---- the marquee, and the system notices that hide it

void SystemMsgTip::PushMsgToLamp(const std::string& msg) {
    _horseRaceLamp ? _horseRaceLamp->AddMsg(msg) : Drop(msg);
}
void SystemMsgTip::AddSystemNotify(const std::string& msg, bool mergeMsg) {
    if (!_systemNotify) return Drop(msg);
    _systemNotify->AddTip(msg, mergeMsg);
    if (_horseRaceLamp && _horseRaceLamp->IsShow()) _horseRaceLamp->Hide(true);
}
void SystemMsgTip::FixedNoticeShowOver() {
    if (_horseRaceLamp && _horseRaceLamp->IsHide()) _horseRaceLamp->Hide(false);
}

// Removes all notices. Also shows the marquee again, since the removed system notices won't report their end any more.
void SystemMsgTip::ClearAllMsg() {
    if (_horseRaceLamp) _horseRaceLamp->ClearMsg();
    if (_systemNotify) _systemNotify->ClearMsg();
    if (m_PlayerNotify) m_PlayerNotify->ClearMsg();
    if (m_PlayerWarnNotify) m_PlayerWarnNotify->ClearMsg();
    ClearAdvanceTipXY();
    if (_sealTip) _sealTip->ClearMsg();
    FixedNoticeShowOver();
}

}  // namespace client
