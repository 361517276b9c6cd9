#include "client/ui/controls/SetRectTransformDeltaSize.h"

namespace client {

void SetRectTransformDeltaSize::Initialize() {
    if (std::exchange(m_HasAwaken, true)) return;
    m_CurrentSizeDelta = m_OriginalSizeDelta = RectTransform::Of(sceneObject()).sizeDelta();
    for (ResizeData& child : m_ResizeDataChildren) {
        if (!child.rectTransform) continue;
        if (child.resizeMode == ResizeMode::SizeDelta)
            child.resizeV2 = child.rectTransform->sizeDelta() - m_OriginalSizeDelta;
        else if (child.resizeMode == ResizeMode::LocalScale)
            child.resizeV2 = child.rectTransform->localScale().xy();
    }
}

void SetRectTransformDeltaSize::SetDeltaSize(float width, float height) {
    Initialize();
    m_CurrentSizeDelta = {width, height};
    RectTransform::Of(sceneObject()).SetSizeDelta(m_CurrentSizeDelta);
    for (const ResizeData& child : m_ResizeDataChildren) {
        if (!child.rectTransform) continue;
        if (child.resizeMode == ResizeMode::SizeDelta) {
            child.rectTransform->SetSizeDelta(m_CurrentSizeDelta + child.resizeV2);
        } else {
            // An axis with an original size of 0 keeps its scale.
            const auto grown = [](float now, float before) { return before != 0 ? now / before : 1; };
            const Vec2 scale = Vec2{grown(m_CurrentSizeDelta.x, m_OriginalSizeDelta.x),
                                    grown(m_CurrentSizeDelta.y, m_OriginalSizeDelta.y)} *
                               child.resizeV2;
            child.rectTransform->SetLocalScale({scale.x, scale.y, 0});
        }
    }
}

}  // namespace client
