#include "engine/ui/layout/LayoutGroup.h"

#include "engine/core/SceneObject.h"

namespace engine {

static float On(const Vec2& v, int axis) {
    return axis == 0 ? v.x : v.y;
}

void LayoutGroup::Changed() {
    if (activeAndEnabled()) Layout::Mark(rect());
}
void LayoutGroup::RectChanged() {
    if (!Layout::running()) Changed();
}
void LayoutGroup::OnEnable() {
    rect().roles.arranger = this;
    rect().AddListener(this);
    Changed();
}
void LayoutGroup::OnDisable() {
    RectTransform::Leave(rect().roles.arranger, *this);
    rect().RemoveListener(this);
    Layout::Mark(rect());
}

std::vector<RectTransform*> LayoutGroup::Children() const {
    std::vector<RectTransform*> children;
    for (Transform* each : rect().children()) {
        RectTransform* child = RectTransform::From(each);
        if (!child || !child->sceneObject().activeSelf()) continue;
        const auto& components = child->sceneObject().components();
        const bool ignored = std::any_of(components.begin(), components.end(), [](auto& component) {
            auto* item = dynamic_cast<LayoutItem*>(component.get());
            return item && component->enabled() && item->ignoreLayout();
        });
        if (!ignored) children.push_back(child);
    }
    return children;
}

void LayoutGroup::Place(RectTransform& child, int axis, float from) {
    Place(child, axis, from, On(child.size(), axis));
}

void LayoutGroup::Place(RectTransform& child, int axis, float from, float size) {
    // Anchors the child to the upper left corner, from which its position is measured.
    if (!(child.anchorMin().x == 0 && child.anchorMax().x == 0 && child.anchorMin().y == 1 &&
          child.anchorMax().y == 1)) {
        const Vec2 kept = child.size();
        child.SetAnchors({0, 1}, {0, 1});
        child.SetSizeDelta(kept);
    }
    Vec2 sizeDelta = child.sizeDelta(), position = child.anchoredPosition();
    (axis == 0 ? sizeDelta.x : sizeDelta.y) = size;
    if (axis == 0)
        position.x = from + size * child.pivot().x;
    else
        position.y = -from - size * (1 - child.pivot().y);
    child.SetSizeDelta(sizeDelta);
    child.SetAnchoredPosition(position);
}

float LayoutGroup::Begin(int axis, float needed) const {
    const float left = On(rect().size(), axis) - padding.Both(axis) - needed;
    return padding.Before(axis) + left * AlignmentOn(childAlignment, axis);
}

// ---- rows and columns

LayoutSize LineLayoutGroup::SizeOfChild(const RectTransform& child, int axis) const {
    LayoutSize size =
        Controls(axis) ? Layout::SizeOf(child, axis) : LayoutSize{On(child.size(), axis), On(child.size(), axis), 0};
    if (axis == 0 ? childForceExpandWidth : childForceExpandHeight) size.flexible = std::max(size.flexible, 1.0f);
    return size;
}

LayoutSize LineLayoutGroup::layoutSize(int axis) {
    LayoutSize total{0, 0, 0};
    const std::vector<RectTransform*> children = Children();
    for (const RectTransform* child : children) {
        const LayoutSize size = SizeOfChild(*child, axis);
        auto add = [&](float& sum, float value) { sum = axis == along_ ? sum + value : std::max(sum, value); };
        add(total.min, size.min);
        add(total.preferred, size.preferred);
        add(total.flexible, size.flexible);
    }
    const float around =
        padding.Both(axis) + (axis == along_ && !children.empty() ? spacing * float(children.size() - 1) : 0);
    total.min += around;
    total.preferred += around;
    return total;
}

void LineLayoutGroup::Arrange(int axis) {
    const std::vector<RectTransform*> children = Children();
    const float room = On(rect().size(), axis) - padding.Both(axis);
    if (axis != along_) {
        for (RectTransform* child : children) {
            const LayoutSize size = SizeOfChild(*child, axis);
            const float needed = std::max(size.min, size.flexible > 0 ? room : std::min(room, size.preferred));
            const float from = Begin(axis, needed);
            if (Controls(axis))
                Place(*child, axis, from, needed);
            else
                Place(*child, axis, Begin(axis, On(child->size(), axis)));
        }
        return;
    }
    const LayoutSize total = layoutSize(axis);
    const float around = total.preferred - padding.Both(axis), spare = room - around;
    // How far the children can grow from their minimum to their preferred size.
    const float share = total.preferred > total.min
                            ? Clamp01((room + padding.Both(axis) - total.min) / (total.preferred - total.min))
                            : 1;
    float from = total.flexible > 0 && spare > 0
                     ? padding.Before(axis)
                     : Begin(axis, std::min(around, std::max(room, total.min - padding.Both(axis))));
    for (RectTransform* child : children) {
        const LayoutSize size = SizeOfChild(*child, axis);
        float given = Lerp(size.min, size.preferred, share);
        if (spare > 0 && total.flexible > 0) given += spare * size.flexible / total.flexible;
        if (Controls(axis))
            Place(*child, axis, from, given);
        else
            Place(*child, axis, from + (given - On(child->size(), axis)) * AlignmentOn(childAlignment, axis));
        from += given + spacing;
    }
}

// ---- grid

int GridLayoutGroup::Columns(float width) const {
    const int count = int(Children().size());
    if (constraint == GridConstraint::FixedColumnCount) return std::max(1, constraintCount);
    if (constraint == GridConstraint::FixedRowCount)
        return std::max(1, (count + std::max(1, constraintCount) - 1) / std::max(1, constraintCount));
    const float step = cellSize.x + spacing.x;
    return step > 0 ? std::max(1, int((width - padding.Both(0) + spacing.x + 0.001f) / step)) : std::max(1, count);
}

int GridLayoutGroup::Rows(int columns) const {
    const int count = int(Children().size());
    return constraint == GridConstraint::FixedRowCount ? std::clamp(constraintCount, 1, std::max(1, count))
                                                       : (count + columns - 1) / columns;
}

LayoutSize GridLayoutGroup::layoutSize(int axis) {
    const int count = int(Children().size());
    auto needed = [&](int cells, int on) {
        return padding.Both(on) + std::max(0.0f, float(cells) * (On(cellSize, on) + On(spacing, on)) - On(spacing, on));
    };
    if (axis == 0 && constraint == GridConstraint::Flexible)
        return {needed(std::min(count, 1), 0), needed(int(std::ceil(std::sqrt(float(count)))), 0), -1};
    const int columns = Columns(rect().size().x);
    const float size = needed(axis == 0 ? std::min(columns, count) : Rows(columns), axis);
    return {size, size, -1};
}

void GridLayoutGroup::Arrange(int axis) {
    const std::vector<RectTransform*> children = Children();
    const int count = int(children.size());
    if (axis == 0) {  // positions are set in the second step, when the width is final
        for (RectTransform* child : children) Place(*child, 0, 0, cellSize.x);
        return;
    }
    int columns = std::min(Columns(rect().size().x), std::max(1, count)), rows = Rows(columns);
    if (startAxis == 1 && constraint == GridConstraint::Flexible) {
        const float step = cellSize.y + spacing.y;
        rows = step > 0 ? std::clamp(int((rect().size().y - padding.Both(1) + spacing.y + 0.001f) / step), 1,
                                     std::max(1, count))
                        : count;
        columns = (count + rows - 1) / std::max(1, rows);
    }
    const Vec2 step = cellSize + spacing;
    const float left = Begin(0, float(columns) * step.x - spacing.x), top = Begin(1, float(rows) * step.y - spacing.y);
    for (int i = 0; i < count; ++i) {
        int column = startAxis == 0 ? i % columns : i / rows, row = startAxis == 0 ? i / columns : i % rows;
        if (startCorner % 2) column = columns - 1 - column;
        if (startCorner / 2) row = rows - 1 - row;
        Place(*children[size_t(i)], 0, left + float(column) * step.x, cellSize.x);
        Place(*children[size_t(i)], 1, top + float(row) * step.y, cellSize.y);
    }
}

}  // namespace engine
