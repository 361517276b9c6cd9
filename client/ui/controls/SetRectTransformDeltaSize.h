// Resizes a part of a window, together with the children listed in its template. Children with the mode SizeDelta keep
// their margin; children with LocalScale are scaled by the same factor.
//
//     frame.SetDeltaSize(300, 120);
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/ui/RectTransform.h"

namespace client {

enum class ResizeMode { None = 0, SizeDelta = 1, LocalScale = 2 };
BOOST_DESCRIBE_ENUM(ResizeMode, None, SizeDelta, LocalScale)

struct ResizeData {
    ResizeMode resizeMode = ResizeMode::None;
    Ref<RectTransform> rectTransform;
    // SizeDelta: difference between the sizes of the child and its frame; LocalScale: the child's original scale
    Vec2 resizeV2;
    BOOST_DESCRIBE_CLASS(ResizeData, (), (resizeMode, rectTransform, resizeV2), (), ())
};

class SetRectTransformDeltaSize : public Component {
public:
    std::vector<ResizeData> m_ResizeDataChildren;

    void SetDeltaSize(float width, float height);

    void Awake() override { Initialize(); }

    BOOST_DESCRIBE_CLASS(SetRectTransformDeltaSize, (Component), (m_ResizeDataChildren, SetDeltaSize), (), ())

private:
    void Initialize();

    Vec2 m_CurrentSizeDelta, m_OriginalSizeDelta;
    bool m_HasAwaken = false;
};

}  // namespace client
