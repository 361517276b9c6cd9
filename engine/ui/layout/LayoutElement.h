// Specifies the size of its object for layouts, in place of the size that the object's graphics report.
#pragma once

#include "engine/core/Component.h"
#include "engine/ui/layout/Layout.h"

namespace engine {

class LayoutElement : public Component, public LayoutItem {
public:
    // Negative: not specified.
    float minWidth = -1, minHeight = -1, preferredWidth = -1, preferredHeight = -1, flexibleWidth = -1,
          flexibleHeight = -1;
    bool ignored = false;  // layout groups don't move or resize the object
    int priority = 1;
    void Changed() { Layout::Mark(RectTransform::Of(sceneObject())); }

    LayoutSize layoutSize(int axis) override {
        return axis == 0 ? LayoutSize{minWidth, preferredWidth, flexibleWidth}
                         : LayoutSize{minHeight, preferredHeight, flexibleHeight};
    }
    int layoutPriority() const override { return priority; }
    bool ignoreLayout() const override { return ignored; }
    void OnEnable() override { Changed(); }
    void OnDisable() override { Changed(); }
    void LateUpdate() override {
        if (seen_.AreOthers({minWidth, minHeight, preferredWidth, preferredHeight, flexibleWidth, flexibleHeight},
                            ignored, priority))
            Changed();
    }

    BOOST_DESCRIBE_CLASS(LayoutElement, (Component),
                         (minWidth, minHeight, preferredWidth, preferredHeight, flexibleWidth, flexibleHeight, ignored,
                          priority),
                         (), ())

private:
    Seen<std::array<float, 6>, bool, int> seen_;
};

}  // namespace engine
