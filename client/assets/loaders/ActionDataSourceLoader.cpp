/*
 * Fetches the action graphs and the behaviour trees through one shared coroutine, which ends once
 * the asset loader has answered, with or without a bundle. The graphs are passed on and not kept
 * here, while the trees stay in a static map together with a hold on their bundle. Each finish
 * flag is set only if the bundle was there, so Load can end with the flag still false.
 */
#include "client/assets/loaders/ActionDataSourceLoader.h"

#include "client/assets/loaders/AssetLoader.h"
#include "engine/core/Log.h"
#include "engine/files/BinaryReader.h"
#include "engine/files/BinaryWriter.h"
#include "engine/files/Files.h"

namespace client {
namespace {

// Loads all assets of class T from the bundle `name` and passes them to `use`. If the bundle is missing, only logs an
// error.
template <class T>
Sequence LoadAll(std::string name, std::function<void(const std::vector<T*>&, const AssetRefPtr&)> use) {
    // Shared with the callback, because that may run before LoadAssetList returns. It is set
    // before `use` runs, so the wait doesn't depend on how `use` ends.
    auto answered = std::make_shared<bool>(false);
    AssetLoader::LoadAssetList<T>(name, [=](const std::vector<T*>& assets, const AssetRefPtr& bundle) {
        *answered = true;
        if (bundle)
            use(assets, bundle);
        else
            LogError("bundle {} can't be loaded; start-up continues without it", name);
    });
    co_await Until([=] { return *answered; });
}

}  // namespace

Sequence ActionDataSourceLoader::Load() {
    return LoadAll<TextAsset>("actions.ab", [](const std::vector<TextAsset*>& actions, const AssetRefPtr&) {
        if (createActionDataSources) createActionDataSources(actions);
        s_isLoadFinish = true;
    });
}

Sequence ExternalBehaviorTreeManager::Load() {
    return LoadAll<ExternalBehaviour>("behavior.ab",
                                      [](const std::vector<ExternalBehaviour*>& trees, const AssetRefPtr& bundle) {
                                          // The old trees go only when the new bundle has arrived,
                                          // so a failed reload leaves them in place. Of two trees
                                          // with the same name, the first one stays.
                                          Clear();
                                          for (ExternalBehaviour* tree : trees)
                                              if (!behaviorTreeCaches.emplace(tree->name(), tree).second)
                                                  LogError("two behaviour trees are named {}", tree->name());
                                          bundle_.SetAssetRef(bundle);
                                          s_isLoadFinish = true;
                                      });
}

Strong<ExternalBehaviour> ExternalBehaviorTreeManager::GetExternalBehaviorTree(const std::string& name) {
    auto found = behaviorTreeCaches.find(name);
    if (found == behaviorTreeCaches.end()) return nullptr;
    // Runs on every lookup, not just the first.
    found->second->Initialise();
    return found->second;
}

void ExternalBehaviorTreeManager::Clear() {
    // The map lets go of its trees before their bundle is unloaded.
    behaviorTreeCaches.clear();
    bundle_.Unload();
    s_isLoadFinish = false;
}

std::vector<std::string> ExternalBehaviorTreeManager::Read(const std::filesystem::path& path) {
    const Bytes bytes = ReadFile(path);
    BinaryReader in(bytes, path.string());
    std::vector<std::string> names(in.ReadCount(1));
    for (std::string& name : names) name = in.ReadText();
    return names;
}

void ExternalBehaviorTreeManager::Write(const std::vector<std::string>& names, const std::filesystem::path& path) {
    BinaryWriter out;
    // The count must come first, because Read sizes its list from it: two names are stored as 2,
    // then both texts.
    out.Write<int32_t>(int32_t(names.size()));
    for (const std::string& name : names) out.WriteText(name);
    WriteAtomically(path, out.bytes());
}

}  // namespace client
