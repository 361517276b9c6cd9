// Components that arrange their children in a row, a column or a grid.
#pragma once

#include "engine/core/Component.h"
#include "engine/ui/layout/Layout.h"

namespace engine {

struct Padding {
    float left = 0, right = 0, top = 0, bottom = 0;
    float Before(int axis) const { return axis == 0 ? left : top; }
    float Both(int axis) const { return axis == 0 ? left + right : top + bottom; }
    bool operator==(const Padding&) const = default;
};
BOOST_DESCRIBE_STRUCT(Padding, (), (left, right, top, bottom))

class LayoutGroup : public Component, public LayoutController, public LayoutItem, public RectListener {
public:
    Padding padding;
    TextAnchor childAlignment = TextAnchor::UpperLeft;
    void Changed();

    void RectChanged() override;
    void ChildListChanged() override { Changed(); }
    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override {
        if (HasOtherSettings()) Changed();
    }

    BOOST_DESCRIBE_CLASS(LayoutGroup, (Component), (padding, childAlignment), (), ())

protected:
    virtual bool HasOtherSettings() { return seen_.AreOthers(padding, childAlignment); }
    RectTransform& rect() const { return RectTransform::Of(sceneObject()); }
    std::vector<RectTransform*> Children() const;                   // the children that take part in the layout
    static void Place(RectTransform& child, int axis, float from);  // `from` is the distance from the left or top edge
    static void Place(RectTransform& child, int axis, float from, float size);
    // Returns where a content of the length `needed` has to begin, according to the alignment.
    float Begin(int axis, float needed) const;

private:
    Seen<Padding, TextAnchor> seen_;
};

// The common base of rows and columns.
class LineLayoutGroup : public LayoutGroup {
public:
    float spacing = 0;
    bool childControlWidth = true, childControlHeight = true;            // false: each child keeps its own size
    bool childForceExpandWidth = false, childForceExpandHeight = false;  // the children share the room that is left

    LayoutSize layoutSize(int axis) override;
    void Arrange(int axis) override;

    BOOST_DESCRIBE_CLASS(LineLayoutGroup, (LayoutGroup),
                         (spacing, childControlWidth, childControlHeight, childForceExpandWidth,
                          childForceExpandHeight),
                         (), ())

protected:
    explicit LineLayoutGroup(int along) : along_(along) {}
    bool HasOtherSettings() override {
        const bool others = seen_.AreOthers(spacing, childControlWidth, childControlHeight, childForceExpandWidth,
                                            childForceExpandHeight);
        return LayoutGroup::HasOtherSettings() || others;
    }

private:
    LayoutSize SizeOfChild(const RectTransform& child, int axis) const;
    bool Controls(int axis) const { return axis == 0 ? childControlWidth : childControlHeight; }
    int along_;
    Seen<float, bool, bool, bool, bool> seen_;
};

class HorizontalLayoutGroup : public LineLayoutGroup {
public:
    HorizontalLayoutGroup() : LineLayoutGroup(0) {}
    BOOST_DESCRIBE_CLASS(HorizontalLayoutGroup, (LineLayoutGroup), (), (), ())
};
class VerticalLayoutGroup : public LineLayoutGroup {
public:
    VerticalLayoutGroup() : LineLayoutGroup(1) {}
    BOOST_DESCRIBE_CLASS(VerticalLayoutGroup, (LineLayoutGroup), (), (), ())
};

enum class GridConstraint { Flexible = 0, FixedColumnCount = 1, FixedRowCount = 2 };
BOOST_DESCRIBE_ENUM(GridConstraint, Flexible, FixedColumnCount, FixedRowCount)

class GridLayoutGroup : public LayoutGroup {
public:
    Vec2 cellSize{100, 100}, spacing;
    int startCorner = 0;  // 0 upper left, 1 upper right, 2 lower left, 3 lower right
    int startAxis = 0;    // 0 row by row, 1 column by column
    GridConstraint constraint = GridConstraint::Flexible;
    int constraintCount = 2;

    LayoutSize layoutSize(int axis) override;
    void Arrange(int axis) override;

    BOOST_DESCRIBE_CLASS(GridLayoutGroup, (LayoutGroup),
                         (cellSize, spacing, startCorner, startAxis, constraint, constraintCount), (), ())

protected:
    bool HasOtherSettings() override {
        const bool others = seen_.AreOthers(cellSize, spacing, startCorner, startAxis, constraint, constraintCount);
        return LayoutGroup::HasOtherSettings() || others;
    }

private:
    int Columns(float width) const;
    int Rows(int columns) const;
    Seen<Vec2, Vec2, int, int, GridConstraint, int> seen_;
};

}  // namespace engine
