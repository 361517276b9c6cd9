#include "client/gui/widgets/CSGUIMultiProgressbar.h"

#include "engine/core/SceneObject.h"
#include "engine/math/Numbers.h"

namespace client {

static void SetShown(const Ref<SceneObject>& object, bool shown) {
    if (object) object->SetActive(shown);
}
static float Share(double part, double whole) {
    return whole > 0 ? float(part / whole) : 0;
}

void CSGUIMultiProgressbar::InitBarStatues() {
    SetShown(hpBar1, false);
    SetShown(hpBar2, false);
    ReverseProcess();
}

void CSGUIMultiProgressbar::ReverseProcess() {
    for (const auto& bar : {hpLayerBar1, hpLayerBar2})
        if (bar) bar->ReverseProcess();
}

void CSGUIMultiProgressbar::Animate(int curIndex, int maxIndex, float rate, bool isAnimate) {
    Show(curIndex, maxIndex, rate, rate <= 0, isAnimate);
}

void CSGUIMultiProgressbar::Animate(int curIndex, int maxIndex, int64_t curHp, int64_t maxHp, bool isAnimate) {
    Show(curIndex, maxIndex, Share(double(curHp), double(maxHp)), curHp < 1, isAnimate);
}

void CSGUIMultiProgressbar::Animate(int curIndex, int maxIndex, uint64_t curHp, uint64_t maxHp, uint64_t hpPerNum,
                                    bool isAnimate) {
    if (maxIndex == 1 || hpPerNum == 0)
        return Animate(curIndex, maxIndex, Share(double(curHp), double(maxHp)), isAnimate);
    const uint64_t rest = curHp % hpPerNum;
    const float rate = curHp == 0 ? 0 : rest == 0 || curHp == maxHp ? 1 : Share(double(rest), double(hpPerNum));
    const bool rises = rate >= _oldValue;
    if (rises) _oldValue = rate;
    Animate(curIndex, maxIndex, rate, rises && isAnimate);
}

void CSGUIMultiProgressbar::Show(int curIndex, int maxIndex, float rate, bool isEmpty, bool isAnimate) {
    if (isEmpty && curIndex == maxIndex) ReverseProcess();
    SetShown(backBar, curIndex != maxIndex);
    const bool isOdd = curIndex % 2 == 1;
    SetShown(hpBar1, isOdd);
    SetShown(hpBar2, !isOdd);
    const auto& moving = isOdd ? hpLayerBar1 : hpLayerBar2;
    const auto& next = isOdd ? hpLayerBar2 : hpLayerBar1;
    const auto& nextLook = isOdd ? hpBar2_image : hpBar1_image;
    if (next) next->ReverseProcess();
    if (backBarImage && nextLook) backBarImage->SetSprite(nextLook->sprite());
    if (!moving || !hpLayerBar1) return;
    int target = ToInt(float(hpLayerBar1->Max) * rate);
    if (target == 0) target = -1;
    if (isAnimate)
        moving->Animate(target, -1);
    else
        moving->AnimateDuation(0, target, 0.001f);
}

}  // namespace client
