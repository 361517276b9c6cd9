// Loading 500 bundles with their dependencies and all assets, compared with a plain loop that opens the same archives
// and inflates their files.
#include <benchmark/benchmark.h>

#include "client/assets/AssetTypes.h"
#include "client/assets/bundles/AssetBundleCacheManager.h"
#include "client/assets/patch/UpdateDefines.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/frame/Looper.h"
#include "client/frame/config/GamePath.h"
#include "engine/content/TextAsset.h"
#include "engine/core/World.h"
#include "engine/files/ZipReader.h"
#include "engine/files/ZipWriter.h"

namespace client {
namespace {

// Generates 500 small archives once and measures how long it takes to get the contents of all of
// them into memory. LoadBundles goes through the client's own path: it sets up the folders, runs
// the update manager until it has started, initializes the loader and the cache, and then requests
// every bundle and loads its text assets. InflateTheSameArchives opens the same files with
// ZipReader and unpacks every entry. Both release what they loaded while the timer is paused, so
// that each iteration starts with nothing loaded.
constexpr int bundleCount = 500, assetsEach = 8;

// Each bundle depends on up to four of the following ones.
struct Content {
    ScratchFolder folder;
    std::vector<std::string> names;
    std::vector<std::vector<std::string>> needed;

    Content() {
        std::vector<AssetBundleInfo> list;
        // All names are needed before the next loop, because a bundle refers to bundles that come
        // after it.
        for (int i = 0; i < bundleCount; ++i) names.push_back(fmt::format("model/{}.ab", i));
        for (int i = 0; i < bundleCount; ++i) {
            std::string index = fmt::format(R"({{"bundle":"{}","assets":[)", names[size_t(i)]);
            ZipWriter zip(6);
            for (int asset = 0; asset < assetsEach; ++asset) {
                std::string text;
                // The seed differs for each file, as asset stays below 31: bundle 2 uses the seeds
                // 62 to 69. The shift leaves 12 bits, so the numbers run from 0 to 4095.
                for (uint32_t line = 0, random = uint32_t(i * 31 + asset); line < 1200;
                     ++line, random = random * 1664525 + 1013904223)
                    text += fmt::format("v {} {}\n", random >> 20, line);
                zip.Add(fmt::format("{}.txt", asset), text);
                index +=
                    fmt::format(R"({}{{"name":"a{}","kind":"text","file":"{}.txt"}})", asset ? "," : "", asset, asset);
            }
            // The index can only be added now, when the loop has listed all assets; this also
            // closes the list and the object opened above.
            zip.Add("index.json", index + "]}");
            zip.WriteTo(folder / names[size_t(i)]);
            AssetBundleInfo info;
            info.filePath = names[size_t(i)];
            info.version = 1;
            list.push_back(info);
            needed.emplace_back();
            // Bundle 0 needs 1, 51, 101 and 151, bundle 498 only 499, and bundle 499 none. Since
            // the numbers only go up, there are no cycles.
            for (int other = i + 1; other < std::min(i + 200, bundleCount); other += 50)
                needed.back().push_back(names[size_t(other)]);
        }
        // The list names every bundle, so it is written after the loop.
        WriteAtomically(folder / UpdateDefines::server_filename, AssetBundleInfoList("bench", std::move(list)).Write());
    }
};

const Content& content() {
    static const Content content;
    return content;
}

void LoadBundles(benchmark::State& state) {
    const Content& all = content();
    // A new, empty folder for what the client writes, apart from the shared content. It is
    // declared before the world and so is removed after it.
    ScratchFolder user;
    GamePath::writablePath = GamePath::cachePath = GamePath::writableAssetBundlePath = user.path().string();
    GamePath::streamingAssetsAssetBundlePath = all.folder.path().string();
    GamePath::streamingAssetsAssetBundleUrl = "file://" + GamePath::streamingAssetsAssetBundlePath;
    RegisterAssetTypes();
    AddContentKinds();
    World world;
    UpdateManager& updates = SceneObject::Create("Loaders").AddComponent<UpdateManager>();
    // The start is a sequence that advances with the frames, so frames must run until it is done.
    for (SequenceHandle start = updates.StartSequence(updates.Initialize()); !start.isDone();) world.Frame(0.01f);
    AssetBundleWWWLoader::Initialize();
    RunSequence(AssetBundleCacheManager::Initialize());
    AssetBundleCacheManager& cache = AssetBundleCacheManager::Instance();
    for (size_t i = 0; i < all.names.size(); ++i) cache.SetDependencies(all.names[i], all.needed[i]);

    for (auto _ : state) {
        // All bundles are requested before the first frame runs. While the loop below waits for
        // one request, the frames can also advance the others.
        std::vector<AssetBundleLoadRequestPtr> requests;
        for (const std::string& name : all.names)
            requests.push_back(cache.LoadAssetBundleAsync(name, eABLoadPriority::eNormal));
        size_t bytes = 0;
        for (AssetBundleLoadRequestPtr& request : requests) {
            while (!request->isDone()) world.Frame(0.01f);
            for (TextAsset* asset : request->MainAssetBundle()->assetBundle()->LoadAll<TextAsset>())
                bytes += asset->bytes().size();
        }
        benchmark::DoNotOptimize(bytes);
        state.PauseTiming();
        // Dropping the requests must close all bundles. One left open would still be there in the
        // next iteration, which would then measure less loading.
        requests.clear();
        if (!Bundle::All().empty()) state.SkipWithError("bundles left open");
        state.ResumeTiming();
    }
}
BENCHMARK(LoadBundles)->Unit(benchmark::kMillisecond);

void InflateTheSameArchives(benchmark::State& state) {
    const Content& all = content();
    for (auto _ : state) {
        size_t bytes = 0;
        // The readers and contents are kept until all archives are done, so everything is in
        // memory at once, and freeing it isn't timed.
        std::vector<ZipReader> open;
        std::vector<Bytes> files;
        for (const std::string& name : all.names) {
            ZipReader& zip = open.emplace_back(ZipReader::FromFile(all.folder / name));
            // Reads nine entries per archive, the eight texts and index.json.
            for (size_t i = 0; i < zip.entries().size(); ++i) bytes += files.emplace_back(zip.Read(i)).size();
        }
        benchmark::DoNotOptimize(bytes);
        state.PauseTiming();
        open.clear();
        files.clear();
        state.ResumeTiming();
    }
}
BENCHMARK(InflateTheSameArchives)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace client
