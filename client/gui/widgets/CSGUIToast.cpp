#include "client/gui/widgets/CSGUIToast.h"

#include "engine/core/SceneObject.h"
#include "engine/ui/InterfaceTweens.h"

namespace client {

void CSGUIToast::Start() {
    RectTransform& own = RectTransform::Of(sceneObject());
    const float outside = (contentRectTransform ? contentRectTransform->size().y : own.size().y) * direction;
    const float seconds = speed > 0 ? std::fabs(outside) / speed : 0;
    own.SetAnchoredPosition({own.anchoredPosition().x, outside});
    Tween leave = InterfaceTweens::MoveAnchoredAxis(own, 1, outside, seconds).SetEase(Ease::Linear);
    // Set on this tween instead of on the whole sequence, which would outlive the toast.
    leave.OnComplete([this] { Destroy(sceneObject()); });
    Tweens::NewSequence()
        .Append(InterfaceTweens::MoveAnchoredAxis(own, 1, 0, seconds).SetEase(Ease::Linear))
        .AppendInterval(delay)
        .Append(leave);
}

}  // namespace client
