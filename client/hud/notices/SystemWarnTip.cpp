#include "client/hud/notices/SystemWarnTip.h"
#include "engine/core/Attempt.h"
#include "engine/core/Lists.h"
#include "engine/core/Time.h"

namespace client {

// ---- showing and removing notices

TipText& SystemWarnTip::NewLine(const std::string& msg) {
    TipText& line = _tipTextsCache.Take(*_tipTextPrefab, transform());
    line.Init(_unitOffset);
    line.TextReset(msg);
    return line;
}
void SystemWarnTip::ReadAddTip(const std::string& msg, bool) {
    _tipTexts.emplace_back(&NewLine(msg));
}
void SystemWarnTip::Hide(size_t line) {
    _tipTextsCache.Give(*_tipTexts[line]);
    _tipTexts.erase(_tipTexts.begin() + std::ptrdiff_t(line));
}
void SystemWarnTip::ClearMsg() {
    _msgCache.clear();
    RemoveDead(_tipTexts);
    while (!_tipTexts.empty()) Hide(0);
}
void SystemWarnTip::TellShowOver() {
    if (_tipTexts.empty() && _NoticeShowOver) Attempt("the end of notices", _NoticeShowOver);
}

// ---- each frame

void SystemWarnTip::Update() {
    RemoveDead(_tipTexts);
    UpdateData(Time::delta());
    UpdateAddTip();
}

void SystemWarnTip::UpdateData(float time) {
    if (_tipTexts.empty()) return;
    const float wanted = _msgCache.empty() ? 1 : _baseTimeScale + _unitAddTime * float(_msgCache.size());
    for (const Ref<TipText>& each : _tipTexts) each->UpateData(std::min(wanted, _maxTimeScale) * time);
    Arrange();
    if (!_tipTexts.front()->IsFadeOut()) return;
    Hide(0);
    TellShowOver();
}

// Moves each line to its slot. The movement restarts in each frame, which makes a line slow down on its way.
void SystemWarnTip::Arrange() {
    if (!_tipTexts.back()->IsTopReachBorn()) return;
    for (size_t i = 0; i < _tipTexts.size(); ++i) {
        const float slot = _unitOffset * float(_tipTexts.size() - 1 - i);
        if (_tipTexts[i]->GetYPosition() < slot) _tipTexts[i]->SetDestYPostion(slot);
    }
}

void SystemWarnTip::UpdateAddTip() {
    const bool hasRoom = int(_tipTexts.size()) < _maxMsgNum && (_tipTexts.empty() || _tipTexts.back()->IsBornOK());
    if (_msgCache.empty() || !hasRoom) return;
    const std::string next = std::move(_msgCache.front());
    _msgCache.pop_front();
    ReadAddTip(next, false);
}

// ---- the derived classes

void FixedNoticePanel::AddTip(const std::string& msg, bool) {
    RemoveDead(_tipTexts);
    TipText& line = NewLine(msg);
    if (!_tipTexts.empty() && int(_tipTexts.size()) >= _maxMsgNum) Hide(0);
    line.SetDestYPostion(0);
    _tipTexts.emplace_back(&line);
}

// Updates only the first line; the others wait, still invisible.
void FixedNoticePanel::UpdateData(float time) {
    if (_tipTexts.empty()) return;
    _tipTexts.front()->UpateData(time * _baseTimeScale);
    if (!_tipTexts.front()->IsFadeOut()) return;
    Hide(0);
    TellShowOver();
}

void SystemWarnTipEx::ReadAddTip(const std::string& msg, bool merge) {
    SystemWarnTip::ReadAddTip(msg, merge);
    _tipTexts.back()->SetPosition(MsgPosition);
}

}  // namespace client
