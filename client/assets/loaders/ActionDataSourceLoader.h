// Reads two whole bundles at start-up: action graphs for the action pool, and behaviour trees by their names.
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
    // The action pool's: gets all graphs at once, in the bundle's order, and keeps what it needs.
    static inline std::function<void(const std::vector<TextAsset*>& actions)> createActionDataSources;

    // Ends in any case; without the bundle there are no actions, and the log tells.
    static Sequence Load();
    static bool IsLoadedFinish() { return s_isLoadFinish; }

private:
    static inline bool s_isLoadFinish = false;
};

class ExternalBehaviorTreeManager {
public:
    static Sequence Load();
    static bool IsLoadedFinish() { return s_isLoadFinish; }
    // Ready to run. None before they are loaded and for an unknown name.
    static Strong<ExternalBehaviour> GetExternalBehaviorTree(const std::string& name);

    // A file with the trees' names alone.
    static std::vector<std::string> Read(const std::filesystem::path& path);
    static void Write(const std::vector<std::string>& names, const std::filesystem::path& path);

    static void Clear();

private:
    static inline std::unordered_map<std::string, Strong<ExternalBehaviour>> behaviorTreeCaches;
    static inline AssetRefHolder bundle_;  // closing it would end the trees
    static inline bool s_isLoadFinish = false;
};

}  // namespace client
