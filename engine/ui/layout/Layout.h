// Rows, columns and grids that place themselves.
//
//     SceneObject& list = ...;
//     list.AddComponent<VerticalLayoutGroup>().spacing = 4;
//     list.AddComponent<ContentSizeFitter>().verticalFit = FitMode::PreferredSize;
//
// Two steps, widths first: heights of texts follow from them. Components tell by `LayoutItem` what they would like;
// controllers arrange. `Layout::Mark` says that something is out of date, and the interface's step of the frame serves
// it. Fields of groups, fitters and elements can be written at any time.
#pragma once

#include "engine/ui/RectTransform.h"
#include "engine/ui/Seen.h"

namespace engine {

// On one axis. Flexible: its share of the room that is left. Negative values: no opinion.
struct LayoutSize {
    float min = -1, preferred = -1, flexible = -1;
};

class LayoutItem {
public:
    virtual LayoutSize layoutSize(int axis) = 0;      // 0 width, 1 height
    virtual int layoutPriority() const { return 0; }  // the highest opinion counts, among equals the largest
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
    // All that is marked.
    static void Run();
    // This one now, with all below it.
    static void Force(RectTransform& rect);
    static bool running();

    // What the rectangle's components say together; nothing said is 0.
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
// 0 left or top, 0.5, 1 right or bottom.
inline float AlignmentOn(TextAnchor anchor, int axis) {
    return float(axis == 0 ? int(anchor) % 3 : int(anchor) / 3) * 0.5f;
}

}  // namespace engine
