#include "client/gui/widgets/RollNumText.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/math/Numbers.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/TextMeshGraphic.h"

namespace client {

void RollNumText::Show(int64_t value) {
    AnyText* text = GetComponent<TextMeshGraphic>();
    if (!text) text = GetComponent<Text>();
    if (text) text->SetText(std::to_string(value));
}

void RollNumText::SetValue(int64_t value, bool isShowRoll) {
    _Starting = false;
    const std::optional<int64_t> before = _preValue;
    const bool rolls = isShowRoll && before;
    // While inactive, it only changes the number: the next count still starts from the value that the user saw last.
    if (rolls && (!sceneObject().activeInHierarchy() || value == *before)) return Show(value);
    _preValue = value;
    rolls && (value > *before || isShowDown) ? StartRoll(*before, value) : Show(value);
}

void RollNumText::StartRoll(int64_t from, int64_t to) {
    const float steps = Rate > 0 ? AniTime / Rate : 0;
    _diff = steps > 0 ? ToInt64(std::floor((double(to) - double(from)) / double(steps))) : 0;
    _interval = _time = 0;
    newvalue = to;
    _curvalue = from;
    _Starting = true;
    Show(from);
}

void RollNumText::Update() {
    if (!_Starting) return;
    if (_time > AniTime) {
        _Starting = false;
        return Show(newvalue);
    }
    if (_interval >= Rate) {
        _interval = 0;
        _curvalue = int64_t(uint64_t(_curvalue) + uint64_t(_diff));
        Show(_curvalue);
    }
    _interval += Time::delta();
    _time += Time::delta();
}

}  // namespace client
