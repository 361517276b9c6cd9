// Loads two bundles at start-up: the action graphs for the action pool, and the behaviour trees, which are found by
// name.
//
//     co_await ActionDataSourceLoader::Load();
//     if (auto tree = ExternalBehaviorTreeManager::GetExternalBehaviorTree("hunt")) runner.SetExternalBehaviour(tree);
#pragma once

#include "client/assets/bundles/AssetRef.h"
#include "engine/behaviour/BehaviourTree.h"
#include "engine/content/TextAsset.h"
#include "engine/core/Sequence.h"

namespace client {

class ActionDataSourceLoader {
public:
    // Set by the action pool. Receives all graphs at once, in the order of the bundle.
    static inline std::function<void(const std::vector<TextAsset*>& actions)> createActionDataSources;

    // Loads the action graphs. Also ends if their bundle is missing; that is logged, and there are no actions then.
    static Sequence Load();
    static bool IsLoadedFinish() { return s_isLoadFinish; }

private:
    static inline bool s_isLoadFinish = false;
};

class ExternalBehaviorTreeManager {
public:
    static Sequence Load();
    static bool IsLoadedFinish() { return s_isLoadFinish; }
    // Returns a tree that is ready to run. Returns null before the trees are loaded, and for an unknown name.
    static Strong<ExternalBehaviour> GetExternalBehaviorTree(const std::string& name);

    // Read and write a file that contains only the names of the trees.
    static std::vector<std::string> Read(const std::filesystem::path& path);
    static void Write(const std::vector<std::string>& names, const std::filesystem::path& path);

    static void Clear();

private:
    static inline std::unordered_map<std::string, Strong<ExternalBehaviour>> behaviorTreeCaches;
    static inline AssetRefHolder bundle_;  // keeps the trees' bundle loaded, since unloading it would destroy them
    static inline bool s_isLoadFinish = false;
};

}  // namespace client
