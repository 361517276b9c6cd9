#include "engine/ui/layout/Layout.h"

#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"

namespace engine {
namespace {

constexpr int maxRounds = 16;
std::vector<Ref<Transform>> marked;
int runningDepth = 0;

template <class Visit>
void ForEachChild(const RectTransform& rect, Visit visit) {
    for (size_t i = 0; i < rect.children().size(); ++i)
        if (RectTransform* child = RectTransform::From(rect.children()[i])) visit(*child);
}

// Starts with the innermost rectangles, since the sizes of the outer ones depend on them.
void FitTree(RectTransform& rect, int axis) {
    if (!rect.sceneObject().activeInHierarchy()) return;
    ForEachChild(rect, [axis](RectTransform& child) { FitTree(child, axis); });
    if (rect.roles.fitter) rect.roles.fitter->Arrange(axis);
}

void ArrangeTree(RectTransform& rect, int axis) {
    if (!rect.sceneObject().activeInHierarchy()) return;
    if (rect.roles.fitter) rect.roles.fitter->Arrange(axis);
    if (rect.roles.arranger) rect.roles.arranger->Arrange(axis);
    ForEachChild(rect, [axis](RectTransform& child) { ArrangeTree(child, axis); });
}

}  // namespace

bool Layout::running() {
    return runningDepth > 0;
}

void Layout::Mark(RectTransform& rect) {
    // A rectangle that is arranged by its parent is updated together with the parent.
    RectTransform* top = &rect;
    for (RectTransform* up = top->parentRect(); up && up->roles.arranger; up = top->parentRect()) top = up;
    if (!top->roles.arranger && !top->roles.fitter) return;
    const Ref<Transform> entry(static_cast<Transform*>(top));
    if (std::find(marked.begin(), marked.end(), entry) == marked.end()) marked.push_back(entry);
}

void Layout::Force(RectTransform& rect) {
    ++runningDepth;
    for (int axis : {0, 1}) try {
            FitTree(rect, axis);
            ArrangeTree(rect, axis);
        } catch (const std::exception& e) {
            LogException(e, fmt::format("layout of \"{}\"", rect.name()));
        }
    --runningDepth;
}

void Layout::Run() {
    for (int round = 0; !marked.empty() && round < maxRounds; ++round)
        for (const Ref<Transform>& each : std::exchange(marked, {}))
            if (RectTransform* rect = RectTransform::From(each.get())) Force(*rect);
}

LayoutSize Layout::SizeOf(const RectTransform& rect, int axis) {
    LayoutSize size{0, 0, 0};
    std::array<int, 3> best;
    best.fill(std::numeric_limits<int>::min());
    for (const std::unique_ptr<Component>& component : rect.sceneObject().components()) {
        auto* item = dynamic_cast<LayoutItem*>(component.get());
        if (!item || !component->activeAndEnabled()) continue;
        const LayoutSize said = item->layoutSize(axis);
        const int priority = item->layoutPriority();
        auto take = [&](float& value, float opinion, int& from) {
            if (opinion < 0 || priority < from) return;
            value = priority > from ? opinion : std::max(value, opinion);
            from = priority;
        };
        take(size.min, said.min, best[0]);
        take(size.preferred, said.preferred, best[1]);
        take(size.flexible, said.flexible, best[2]);
    }
    size.preferred = std::max(size.preferred, size.min);
    return size;
}

}  // namespace engine
