// Hides and shows a window in one of several ways, without destroying it.
#pragma once

#include "client/Common.h"
#include "engine/core/ClaimsByObject.h"
#include "engine/core/SceneObject.h"
#include "engine/math/Vec.h"

namespace client {

enum class HideType { scale = 0, position = 1, canvas = 2, active = 3, targetPosition = 4 };
BOOST_DESCRIBE_ENUM(HideType, scale, position, canvas, active, targetPosition)

class CSGUIVisibleModule {
public:
    CSGUIVisibleModule(SceneObject& go, HideType hideType) : m_GameObject(&go), m_HideType(hideType) {}

    static constexpr Vec3 TargetPosition{10000, 10000, 0}, OUT_OF_VIEW_3D{-10000, 0, 0};
    bool isVisible() const { return m_IsVisible; }
    void SetVisible(bool flag);
    // Disables the components of `part` that only work while the window is open (see OnlyWhileShown.h). Does nothing
    // unless the window is hidden.
    void Rest(const SceneObject& part);
    static void Apply(SceneObject& go, HideType hideType, bool flag);

private:
    static void SetCanvasEnable(SceneObject& go, bool flag);

    Ref<SceneObject> m_GameObject;
    HideType m_HideType;
    bool m_IsVisible = true;
    std::vector<Claim<bool>> off_;  // disable components while the window is hidden
};

}  // namespace client
