#include "client/ui/transitions/UITransitionRunner.h"

#include "client/ui/transitions/UITransitionBriskBehaviour.h"

namespace client {

std::vector<std::unique_ptr<UITransitionRunner>>& UITransitionRunner::pool() {
    static auto& idle = *new std::vector<std::unique_ptr<UITransitionRunner>>;
    return idle;
}

std::unique_ptr<UITransitionRunner> UITransitionRunner::Get(UITransitionConfig& config) {
    auto& idle = pool();
    const auto found = std::find_if(idle.begin(), idle.end(),
                                    [&](const auto& each) { return each->transitionType == config.transitionType; });
    std::unique_ptr<UITransitionRunner> runner;
    if (found != idle.end()) {
        runner = std::move(*found);
        idle.erase(found);
    } else {
        runner = config.CreateRunner();
    }
    if (runner) runner->OnCreate(config);
    return runner;
}

void UITransitionRunner::Recycle(std::unique_ptr<UITransitionRunner> runner, UITransitionBriskBehaviour& owner) {
    runner->OnRecycle(owner);
    pool().push_back(std::move(runner));
}

Vec3 UITransitionRunner::EvaluateAnimationCurve(const std::vector<AnimationCurve>& curves, float time) {
    return {curves[0].Evaluate(time), curves[1].Evaluate(time), curves[2].Evaluate(time)};
}

void UITransitionRunner::VisitChildren(const UITransitionBriskBehaviour& owner, const Transform& target, float time,
                                       int childCount, const std::function<void(Transform& child, float time)>& visit) {
    const auto& named = owner.m_AffectedTransforms;
    const int count = named.empty() ? std::min(childCount, target.childCount()) : int(named.size());
    for (int i = 0; i < count; ++i)
        if (Transform* child = named.empty() ? &target.Child(i) : named[size_t(i)].get())
            visit(*child, StaggeredTime(time, i, count));
}

}  // namespace client
