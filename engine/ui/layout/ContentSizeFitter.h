// Resizes a rectangle to fit its content.
#pragma once

#include "engine/core/Component.h"
#include "engine/ui/layout/Layout.h"

namespace engine {

enum class FitMode { Unconstrained = 0, MinSize = 1, PreferredSize = 2 };
BOOST_DESCRIBE_ENUM(FitMode, Unconstrained, MinSize, PreferredSize)

class ContentSizeFitter : public Component, public LayoutController, public RectListener {
public:
    FitMode horizontalFit = FitMode::Unconstrained, verticalFit = FitMode::Unconstrained;
    void Changed() { Layout::Mark(RectTransform::Of(sceneObject())); }

    void Arrange(int axis) override;
    void RectChanged() override;
    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override {
        if (seen_.AreOthers(horizontalFit, verticalFit)) Changed();
    }

    BOOST_DESCRIBE_CLASS(ContentSizeFitter, (Component), (horizontalFit, verticalFit), (), ())

private:
    Seen<FitMode, FitMode> seen_;
};

}  // namespace engine
