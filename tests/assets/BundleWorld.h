// An AssetWorld with bundles that are ready to load:
//
//     BundleWorld world;
//     world.Add("ui.ab", {{"hello", "text", "hi"}}, {"common.ab"});
//     world.StartBundles();
//     AssetBundleRefPtr ui = world.Load("ui.ab")->MainAssetBundle();
#pragma once

#include "client/assets/bundles/AssetBundleCacheManager.h"
#include "client/assets/bundles/AssetCacheManager.h"
#include "client/frame/Looper.h"
#include "engine/content/Template.h"
#include "engine/content/TextAsset.h"
#include "tests/assets/AssetWorld.h"
#include "tests/engine/content/PackBundle.h"

namespace client {

// Collects its content in two phases: Add and Know gather manifest entries in `manifest_`, then
// StartBundles packs them, ships the result and runs the start sequence. An entry that is added
// later doesn't reach the packed manifest, so tests add their bundles first.
class BundleWorld : public AssetWorld {
public:
    using Item = PackedItem;

    BundleWorld() {
        AddContentKinds();
        ManagerRoot::GetOrCreate();
        // Short waits keep tests of failing loads within the 20 seconds of RunUntil.
        WWWAssetCallbackGroup::loadErrorWait = 0.01f;
        WWWAssetCallbackGroup::downloadRetryDelay = 0;
    }

    static std::string Pack(const std::string& bundle, const std::vector<Item>& items) {
        return std::string(AsText(PackBundle(bundle, items)));
    }

    // Adds a bundle that is shipped with the program. `Know` only adds the bundle's name to the manifest, as for a
    // bundle that must be downloaded.
    void Add(const std::string& name, const std::vector<Item>& items, const std::vector<std::string>& needed = {}) {
        Ship({name, 1, 0, Pack(name, items)});
        Know(name, needed);
    }
    void Know(const std::string& name, const std::vector<std::string>& needed = {}) {
        // Puts a comma before each entry but the first. After an entry for "ui.ab", Know("a.ab",
        // {"b.ab", "c.ab"}) appends ,"a.ab":["b.ab","c.ab"]. Without needed bundles the brackets
        // stay empty.
        manifest_ += fmt::format(R"({}"{}":[{}{}{}])", manifest_.empty() ? "" : ",", name, needed.empty() ? "" : "\"",
                                 fmt::join(needed, "\",\""), needed.empty() ? "" : "\"");
    }

    void StartBundles(const std::string& contentAddress = "x") {
        // The manifest must be shipped before StartPatching, which writes the list of shipped
        // files.
        Ship({"Windows", 1, 0, std::string(AsText(PackManifest(manifest_)))});
        StartPatching(contentAddress);
        AssetBundleWWWLoader::Initialize();
        SequenceHandle start = RunSequence(Start());
        // A failed ASSERT leaves just this method; the test that called it goes on.
        ASSERT_TRUE(RunUntil([&] { return start.isDone(); }));
        ASSERT_TRUE(AssetBundleCacheManager::ready());
    }

    // Returns the request after a failed load too, so callers check error() or a null
    // MainAssetBundle().
    AssetBundleLoadRequestPtr Load(const std::string& name, eABLoadPriority priority = eABLoadPriority::eNormal,
                                   LoadFromFileMode mode = LoadFromFileMode::eAuto) {
        AssetBundleLoadRequestPtr request =
            AssetBundleCacheManager::Instance().LoadAssetBundleAsync(name, priority, mode);
        EXPECT_TRUE(RunUntil([&] { return request->isDone(); })) << name;
        return request;
    }

private:
    static Sequence Start() {
        co_await AssetBundleCacheManager::Initialize();
        co_await AssetBundleCacheManager::StartLoading();
    }
    std::string manifest_;
};

}  // namespace client
