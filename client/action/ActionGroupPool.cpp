#include "client/action/ActionGroupPool.h"

#include "engine/content/TextAsset.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {

ActionGroupPool::ActionGroupPool() {
    ObjectPoolStatistics::Register(*this, "ActionGroupPool");
}

void ActionGroupPool::CreateActionDataSources(const std::vector<TextAsset*>& assets) {
    actionDataSources.clear();
    freeCache.clear();
    unread_.clear();
    for (const TextAsset* asset : assets)
        if (!unread_.emplace(asset->name(), asset->bytes()).second)
            LogError("two action graphs are named {}", asset->name());
}

void ActionGroupPool::SetActionDataSource(std::shared_ptr<ActionDataSource> source) {
    freeCache.erase(source->name);
    unread_.erase(source->name);
    actionDataSources[source->name] = std::move(source);
}

std::shared_ptr<ActionDataSource> ActionGroupPool::GetActionDataSource(const std::string& name) {
    if (auto found = actionDataSources.find(name); found != actionDataSources.end()) return found->second;
    if (const auto file = unread_.extract(name)) {
        try {
            return actionDataSources[name] = ActionDataSource::Read(file.mapped(), name);
        } catch (const std::exception& e) {
            LogException(e, "an action graph is left out");
        }
    }
    LogError("unable to find ActionDataSource {}", name);
    return nullptr;
}

ActionPtr ActionGroupPool::Get(const std::string& name) {
    if (auto free = freeCache.find(name); free != freeCache.end() && !free->second.graphs.empty()) {
        ActionPtr root = std::move(free->second.graphs.back());
        free->second.graphs.pop_back();
        return root;
    }
    const std::shared_ptr<ActionDataSource> source = GetActionDataSource(name);
    if (!source) return nullptr;
    ActionPtr root = source->Create();
    ++countAll_;
    return root;
}

void ActionGroupPool::Free(ActionPtr root) {
    if (!root) return;
    // Graphs whose file has been replaced in the meantime aren't reused.
    const std::string& name = root->graph();
    auto source = actionDataSources.find(name);
    if (source == actionDataSources.end() || source->second->rootData != root->data()) return;
    root->OnReset();
    ActionStackPool& stack = freeCache[name];
    stack.lastReferenceTime = Time::exactUnscaledTime();
    stack.graphs.push_back(std::move(root));
}

void ActionGroupPool::ClearCache() {
    freeCache.clear();
    countAll_ = 0;
}

int ActionGroupPool::countInactive() const {
    int count = 0;
    for (const auto& [name, stack] : freeCache) count += int(stack.graphs.size());
    return count;
}

// Destroys graphs that haven't been used for a while. In each frame, only the graphs of one name are destroyed, to
// spread the work.
void ActionGroupPool::OnUpdate() {
    for (auto& [name, stack] : freeCache) {
        if (stack.graphs.empty() || Time::exactUnscaledTime() - stack.lastReferenceTime <= c_ReferenceTimeOut) continue;
        stack.graphs.clear();
        return;
    }
}

}  // namespace client
