// All action graphs by their names, and live ones ready for their next run. One that nobody asked back for half a
// minute is taken apart into its nodes.
//
//     ActionGroupPool& graphs = ActionGroupPool::Instance();
//     ActionPtr slash = graphs.Get("skill_slash");          // none, with a word in the log, when nobody knows it
//     graphs.Free(std::move(slash));
#pragma once

#include "client/action/ActionDataSource.h"
#include "client/assets/pools/ObjectPool.h"
#include "client/frame/ILoopAble.h"
#include "client/frame/base/Singleton.h"

namespace engine {
class TextAsset;
}

namespace client {

class ActionGroupPool : public Singleton<ActionGroupPool>, public ILoopAble, public IObjectPool {
public:
    static constexpr double c_ReferenceTimeOut = 33.333332;  // unscaled seconds

    ActionGroupPool();

    // In place of all earlier graphs. One that can't be read is logged, and the others go on.
    void CreateActionDataSources(const std::vector<TextAsset*>& assets);
    void SetActionDataSource(std::shared_ptr<ActionDataSource> source);
    // None, with a word in the log, for an unknown name.
    std::shared_ptr<ActionDataSource> GetActionDataSource(const std::string& name) const;

    ActionPtr Get(const std::string& name);
    void Free(ActionPtr root);

    // Free graphs only; those that run come back later.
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
    int countAll_ = 0;
};

}  // namespace client
