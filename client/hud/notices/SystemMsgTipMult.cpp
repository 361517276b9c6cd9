#include "client/hud/notices/SystemMsgTipMult.h"

#include "engine/core/Lists.h"
#include "engine/core/Time.h"

namespace client {

// ---- one group of lines

void TipMult::TextReset(float lineHeight) {
    height = lineHeight;
    CurCount = 0;
    isFadeOut = isFading = IsFlowEnd = false;
    DesPosY = _stayTime = _fadeTime = 0;
    _canvasGroup->SetAlpha(1);
    transform().SetLocalPosition({});
}

void TipMult::AddMsg(const std::string& Msg) {
    Ref<Text> line;
    if (!TipCache.empty()) {
        line = TipCache.front();
        TipCache.erase(TipCache.begin());
    } else {
        SceneObject& made = Instantiate(*TipItem, {.parent = TipLayout.get()});
        made.SetActive(true);
        line = made.GetComponent<Text>();
    }
    line->SetText(Msg);
    line->transform().SetSiblingIndex(CurCount++);
    Tips.push_back(line);
}

void TipMult::ClearShowText() {
    for (const Ref<Text>& line : std::exchange(Tips, {})) {
        line->SetText("");
        TipCache.push_back(line);
    }
}

void TipMult::UpateData(float time) {
    MoveUp(time);
    if (!IsFlowEnd) return;
    if (isFading && _stayTime >= StayTime)
        FadeOut(time);
    else
        _stayTime += time;
}

void TipMult::MoveUp(float time) {
    if ((IsFlowEnd && !moveOnStay) || isFadeOut) return;
    RectTransform& own = RectTransform::Of(sceneObject());
    const Vec2 at = own.anchoredPosition();
    // A group of many lines may stand above moveOnStayHeight; it stays there.
    const float goal = IsFlowEnd ? std::max(moveOnStayHeight, at.y) : DesPosY;
    const float y = std::min(at.y + float(Velocity) * time, goal);
    own.SetAnchoredPosition({at.x, y});
    if (y == DesPosY) IsFlowEnd = true;
    if (moveOnStay ? y >= moveOnStayFadeHeight : IsFlowEnd) isFading = true;
}

void TipMult::FadeOut(float time) {
    _fadeTime += time;
    _canvasGroup->SetAlpha(FadeTime > 0 ? std::max(1 - _fadeTime / FadeTime, 0.0f) : 0);
    if (_fadeTime < FadeTime) return;
    isFadeOut = true;
    isFading = false;
}

// ---- all groups of lines

void SystemMsgTipMult::AddTip(const std::string& msg, bool) {
    if (limitCount >= 0 && int(_msgCache.size()) > limitCount) _msgCache.pop_front();
    _msgCache.push_back(msg);
}

void SystemMsgTipMult::Hide(TipMult& group) {
    group.ClearShowText();
    TipMultCache.Give(group);
}
void SystemMsgTipMult::ClearMsg() {
    _msgCache.clear();
    for (const Ref<TipMult>& each : std::exchange(TipMults, {}))
        if (each) Hide(*each);
}

void SystemMsgTipMult::Update() {
    RemoveDead(TipMults);
    float height = 0;
    for (size_t i = TipMults.size(); i-- > 0;) TipMults[i]->DesPosY = height += TipMults[i]->GetTipHeight();
    for (const Ref<TipMult>& each : TipMults) each->UpateData(Time::delta());
    std::erase_if(TipMults, [this](const Ref<TipMult>& each) {
        if (!each->IsFadedOut()) return false;
        Hide(*each);
        return true;
    });
    Place();
}

// Adds waiting lines to the newest group while that group rises. If it is full, the next group begins only when the
// full one has stopped rising.
void SystemMsgTipMult::Place() {
    while (!_msgCache.empty()) {
        if (TipMults.empty() || !TipMults.back()->IsRising()) {
            TipMult& group = TipMultCache.Take(*TipPrefab, transform());
            group.TextReset(RawHeight);
            TipMults.emplace_back(&group);
        } else if (TipMults.back()->count() >= MaxNum) {
            return;
        }
        TipMults.back()->AddMsg(_msgCache.front());
        _msgCache.pop_front();
    }
}

}  // namespace client
