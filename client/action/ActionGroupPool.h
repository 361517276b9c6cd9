// All action graphs by name, and a pool of runnable graphs. Graphs that haven't been used for half a minute are
// destroyed; their nodes go back to the pool of nodes.
//
//     ActionGroupPool& graphs = ActionGroupPool::Instance();
//     ActionPtr slash = graphs.Get("skill_slash");          // null, with a log entry, if the name is unknown
//     graphs.Free(std::move(slash));
#pragma once

#include "client/action/ActionDataSource.h"
#include "client/assets/pools/ObjectPool.h"
#include "client/frame/ILoopAble.h"
#include "client/frame/base/Singleton.h"
#include "engine/files/Bytes.h"

namespace engine {
class TextAsset;
}

namespace client {

class ActionGroupPool : public Singleton<ActionGroupPool>, public ILoopAble, public IObjectPool {
public:
    // seconds of unscaled time after which an unused graph is destroyed
    static constexpr double c_ReferenceTimeOut = 33.333332;

    ActionGroupPool();

    // Replaces all graphs. Each file is read when its graph is first needed, since a game has thousands of them.
    void CreateActionDataSources(const std::vector<TextAsset*>& assets);
    void SetActionDataSource(std::shared_ptr<ActionDataSource> source);
    // Returns the graph with this name. Returns null, with a log entry, if the name is unknown or the file is damaged.
    std::shared_ptr<ActionDataSource> GetActionDataSource(const std::string& name);

    ActionPtr Get(const std::string& name);
    void Free(ActionPtr root);

    // Destroys the unused graphs.
    void ClearCache();
    void ClearObjectPool() override { freeCache.clear(); }
    void OnApplicationQuit() { ClearObjectPool(); }
    int countAll() const override { return countAll_; }
    int countInactive() const override;

    void OnUpdate() override;

private:
    struct ActionStackPool {
        std::vector<ActionPtr> graphs;
        double lastReferenceTime = 0;
    };
    std::map<std::string, ActionStackPool> freeCache;
    std::unordered_map<std::string, std::shared_ptr<ActionDataSource>> actionDataSources;
    std::unordered_map<std::string, Bytes> unread_;
    int countAll_ = 0;
};

}  // namespace client
