#include "client/hud/notices/HorseRaceLamp.h"
#include "engine/core/Lists.h"
#include "engine/core/Time.h"

namespace client {

// ---- texts

void LampText::SetText(const std::string& message) {
    auto* text = GetComponent<TextMeshGraphic>();
    if (!text) throw FormatError("a text of the marquee has no TextMeshGraphic");
    text->SetText(message + "  ");
    rect().SetSize(0, text->preferredWidth());
}
void LampText::Move(float x) {
    const Vec2 at = rect().anchoredPosition();
    rect().SetAnchoredPosition({at.x + x, at.y});
}
void LampText::Enter() {
    Move(startOffset - rect().offsetMin().x);
}

// ---- visibility

void HorseRaceLamp::Show(bool show) {
    _show = _playing = show && !_hide;
    sceneObject().SetActive(_show);
}
void HorseRaceLamp::Hide(bool hide) {
    _hide = hide;
    Show(!hide);
}

void HorseRaceLamp::AddMsg(const std::string& msg) {
    _msgArray.push_back(msg);
    Show(true);
}
void HorseRaceLamp::ClearMsg() {
    _msgArray.clear();
    for (const Ref<LampText>& each : std::exchange(_lampTexts, {}))
        if (each) _lampTextCache.Give(*each);
}

// ---- each frame

void HorseRaceLamp::Update() {
    if (!_playing) return;
    RemoveDead(_lampTexts);
    for (const Ref<LampText>& each : _lampTexts) each->Move(-_speed * Time::delta());
    if (!_lampTexts.empty() && _lampTexts.front()->HasLeft(_MsgRoot->size().x)) {
        _lampTextCache.Give(*_lampTexts.front());
        _lampTexts.erase(_lampTexts.begin());
    }
    if (_lampTexts.empty() || _lampTexts.back()->isInside()) CreateNext();
}

void HorseRaceLamp::CreateNext() {
    if (_msgArray.empty()) {
        if (_lampTexts.empty()) Show(false);
        return;
    }
    const std::string next = std::move(_msgArray.front());
    _msgArray.pop_front();
    LampText& text = _lampTextCache.Take(*_MsgText, *_MsgRoot);
    text.SetText(next);
    text.Enter();
    _lampTexts.emplace_back(&text);
}

}  // namespace client
