// Automatic layout in rows, columns and grids.
//
//     SceneObject& list = ...;
//     list.AddComponent<VerticalLayoutGroup>().spacing = 4;
//     list.AddComponent<ContentSizeFitter>().verticalFit = FitMode::PreferredSize;
//
// The layout has two steps: first widths, then heights, since the height of a text depends on its width. Components
// report the sizes that they need as `LayoutItem`; a `LayoutController` arranges the rectangles. `Layout::Mark` marks
// what is out of date, and the UI step of the frame updates it. The fields of groups, fitters and elements can be
// changed at any time.
#pragma once

#include "engine/ui/RectTransform.h"
#include "engine/ui/Seen.h"

namespace engine {

// Sizes on one axis. `flexible` is a share of the room that is left. Negative values mean that nothing is specified.
struct LayoutSize {
    float min = -1, preferred = -1, flexible = -1;
};

class LayoutItem {
public:
    // Returns the sizes that the component needs: widths for axis 0, heights for axis 1.
    virtual LayoutSize layoutSize(int axis) = 0;
    // Returns the priority of these sizes. For each value, the highest priority decides; among equal ones, the largest
    // value.
    virtual int layoutPriority() const { return 0; }
    virtual bool ignoreLayout() const { return false; }

protected:
    ~LayoutItem() = default;
};

class LayoutController {
public:
    virtual void Arrange(int axis) = 0;

protected:
    ~LayoutController() = default;
};

class Layout {
public:
    static void Mark(RectTransform& rect);
    // Updates everything that is marked.
    static void Run();
    // Updates this rectangle and everything below it immediately.
    static void Force(RectTransform& rect);
    static bool running();

    // Combines the sizes that the components of the rectangle report. What none of them specifies is 0.
    static LayoutSize SizeOf(const RectTransform& rect, int axis);
};

enum class TextAnchor {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight
};
BOOST_DESCRIBE_ENUM(TextAnchor, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft,
                    LowerCenter, LowerRight)
// Returns 0 for left or top, 0.5 for the centre, 1 for right or bottom.
inline float AlignmentOn(TextAnchor anchor, int axis) {
    return float(axis == 0 ? int(anchor) % 3 : int(anchor) / 3) * 0.5f;
}

}  // namespace engine
