// Assembling 200 character models from open bundles, each with a body of 60 bones and five parts of four objects, one
// of them a skinned mesh: by the actors' model builder, and by a plain loop that does the same with copies of the same
// templates. Only the time on the main thread is measured.
#include <benchmark/benchmark.h>

#include "client/actor/ActorTypes.h"
#include "client/actor/model/ActorModelBuilder.h"
#include "client/assets/AssetTypes.h"
#include "client/assets/bundles/AssetBundleCacheManager.h"
#include "client/assets/bundles/IPerformanceSetting.h"
#include "client/assets/patch/UpdateDefines.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/assets/pools/PoolManager.h"
#include "client/common/CommonTypes.h"
#include "client/frame/Looper.h"
#include "client/frame/config/GamePath.h"
#include "engine/animation/Animator.h"
#include "engine/content/Template.h"
#include "engine/core/World.h"
#include "engine/files/Files.h"
#include "engine/render/RenderKinds.h"
#include "engine/render/RenderTypes.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "tests/engine/content/PackBundle.h"

namespace client {
namespace {

// The 60 bones form six chains of ten. The places below are the top bones of chains 1 to 5, and
// the place at an index belongs to the part at the same index.
constexpr int figureCount = 200, boneCount = 60, layer = 9;
// the last part has the skinned mesh
const std::array<std::string, 5> places{"bone10", "bone20", "bone30", "bone40", "bone50"};

double MainThreadSeconds() {
    timespec now;
    // Reads the processor time of the calling thread, so waiting and the work of other threads are
    // left out.
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

// Chains of ten bones below the root.
std::string Bones() {
    std::string text;
    // Each chain is built from its end: for chain 1, bone19 comes first and is wrapped by bone18,
    // until bone10 is outermost.
    for (int chain = 0; chain < boneCount / 10; ++chain) {
        std::string bones;
        for (int i = 9; i >= 0; --i)
            bones = fmt::format(R"({{"name": "bone{}"{}}})", chain * 10 + i,
                                bones.empty() ? "" : R"(, "children": [)" + bones + "]");
        // Every chain starts with a comma because the result is inserted after the child "Skin" in
        // the body's template.
        text += ", " + bones;
    }
    return text;
}

// Lifts the limits per frame, so that everything is loaded in one frame.
struct AllAtOnce : IPerformanceSetting {
    int poolInstantiateMaxCount() const override { return 1 << 20; }
    int poolInstantiateMaxTime() const override { return 1 << 20; }
    int gameObjectInstantiateMaxCount() const override { return 1 << 20; }
    int gameObjectInstantiateMaxTime() const override { return 1 << 20; }
};

// Prepares everything both benchmarks share: it registers the types, writes the bundles to a
// scratch folder, and opens them through the client's own loaders. The folder is declared before
// the world and so is destroyed after it.
struct Wardrobe {
    ScratchFolder folder;
    World world;
    // Pack adds the names with empty requests, and the end of the constructor replaces these with
    // the real ones.
    std::map<std::string, AssetBundleLoadRequestPtr> open;  // kept open during the benchmark
    charModelInfo body;
    std::array<attachmentInfo, 5> parts;

    Wardrobe() {
        // All paths lead to the same scratch folder, so the loaders look where Pack has written.
        GamePath::writablePath = GamePath::cachePath = GamePath::writableAssetBundlePath = folder.path().string();
        GamePath::streamingAssetsAssetBundlePath = folder.path().string();
        GamePath::streamingAssetsAssetBundleUrl = "file://" + GamePath::streamingAssetsAssetBundlePath;
        RegisterAssetTypes();
        AddContentKinds();
        AddRenderKinds();
        RegisterRenderTypes();
        RegisterCommonTypes();
        RegisterActorTypes();
        Animator::Install(world);
        ManagerRoot::GetOrCreate();
        AssetBundleSystemLocator::performanceSetting = std::make_shared<AllAtOnce>();
        PoolSystemLocator::Provide(std::make_shared<SpawnPoolCreatorMMORPG>());
        PoolManager::Create(PreDefinedSpawnPools::Attachments, nullptr,
                            [](SpawnPool& made) { made.pooledAssetType = PooledAssetType::Attachment; });
        // Has to run before the list is made, since the list takes its file names from the keys in
        // open.
        Pack();
        std::vector<AssetBundleInfo> list;
        for (const auto& [name, request] : open) {
            list.emplace_back().filePath = name;
            list.back().version = 1;
        }
        WriteAtomically(folder / UpdateDefines::server_filename, AssetBundleInfoList("bench", std::move(list)).Write());
        UpdateManager& updates = SceneObject::Create("Loaders").AddComponent<UpdateManager>();
        // Runs the world's frames until the start sequence has finished; the bundles are requested
        // only after that.
        for (SequenceHandle start = updates.StartSequence(updates.Initialize()); !start.isDone();) world.Frame(0.01f);
        AssetBundleWWWLoader::Initialize();
        RunSequence(AssetBundleCacheManager::Initialize());
        // The request is bound by reference, so the assignment below stores it in the map, where
        // it stays for the whole benchmark.
        for (auto& [name, request] : open) {
            AssetBundleCacheManager::Instance().SetDependencies(name, {});
            request = AssetBundleCacheManager::Instance().LoadAssetBundleAsync(name, eABLoadPriority::eNormal);
            while (!request->isDone()) world.Frame(0.01f);
            // Loads the assets ahead, before either benchmark starts its clock.
            request->MainAssetBundle()->assetBundle()->LoadAll<Asset>();
        }
    }
    // The pools are destroyed here, while the world member still exists. The setting is shared by
    // the whole process, so the one without limits is replaced before another benchmark runs.
    ~Wardrobe() {
        PoolManager::DestroyAll();
        AssetBundleSystemLocator::performanceSetting = std::make_shared<IPerformanceSetting>();
    }

    // Writes the bundles for the animation, the material, the body and the five parts, and fills
    // the records by which the model builder finds them.
    void Pack() {
        auto add = [this](const std::string& name, const PackedItem& item) {
            WriteAtomically(folder / name, PackBundle(name, {item}));
            // The index operator alone creates the entry, with an empty request.
            open[name];
        };
        add("moves.ab", {"moves", "data", R"({"engine.AnimatorController": {"layers": [{"machine":
            {"initial": "stand", "states": [{"name": "stand"}]}}]}})",
                         "engine.AnimatorController"});
        add("cloth.ab", {"cloth", "material", R"({"shader": "Custom/Common/Color"})"});
        // This text passes through fmt::format, so its own braces are doubled; the single pair
        // near the end takes the bones. The templates of the parts are not formatted and have
        // plain braces.
        add("body.ab", {"body", "template",
                        fmt::format(R"({{"components": {{"Animator": {{}}, "ActorAnimControl": {{}},
            "AttachmentBehavior": {{"hasActorAnimControl": true, "RendererArray": ["Skin"]}}}},
            "children": [{{"name": "Skin", "components": {{"MeshRenderer": {{}}}}}}{}]}})",
                                    Bones())});
        body.id = 1;
        body.AssetbundleName = "body.ab";
        body.Material = "cloth.ab";
        body.AnimatorCtrl = "moves.ab";
        for (size_t i = 0; i < parts.size(); ++i) {
            const std::string name = fmt::format("part{}.ab", i);
            // True only for the last of the five, which gets a skinned mesh bound to bones of
            // chain 0, although it is attached at bone50.
            const bool isSkin = i + 1 == parts.size();
            add(name, {"part", "template",
                       isSkin ? R"({"components": {"AttachmentSkinBehavior": {"RendererArray": ["Skin"],
                           "_skinedMeshRender": "Skin", "m_BoneInfo": {"rootBone": "bone0", "bones": ["bone1", "bone2",
                           "bone3", "bone4", "bone5", "bone6", "bone7", "bone8", "bone9"]}}},
                           "children": [{"name": "Skin", "components": {"SkinnedMeshRenderer": {}}}, {"name": "a"},
                           {"name": "b"}]})"
                              : R"({"components": {"AttachmentBehavior": {"RendererArray": ["Skin"]}},
                           "children": [{"name": "Skin", "components": {"MeshRenderer": {}}}, {"name": "a"},
                           {"name": "b"}]})"});
            // The file name goes into SkinAB for the skinned part and into AssetbundleName for the
            // others.
            parts[i].id = 1;
            parts[i].HPName = places[i];
            parts[i].Material = "cloth.ab";
            (isSkin ? parts[i].SkinAB : parts[i].AssetbundleName) = name;
        }
    }
    template <class T>
    T& Main(const std::string& bundle) {
        // An unknown bundle name throws at the lookup. The result of Load is dereferenced
        // unchecked, so the bundle must contain an asset of type T.
        return *open.at(bundle)->MainAssetBundle()->assetBundle()->Load<T>();
    }
};

// Creates its root object when constructed but has no destructor to remove it, so the benchmarks
// destroy each root themselves.
struct Figure {
    SceneObject& root = SceneObject::Create("figure");
    size_t objects() const {
        size_t count = 0;
        root.ForEachInTree([&](SceneObject&) { ++count; });
        return count;
    }
};
// The figure's root, then the body with its own root, "Skin" and 60 bones, then five parts with a
// root and three children each: 1 + 62 + 20 = 83 objects.
constexpr size_t wholeFigure = 1 + (1 + 1 + boneCount) + 5 * 4;

void FiguresDressed(benchmark::State& state) {
    Wardrobe wardrobe;
    // The root belongs to the base class and so exists before the builder that is constructed with
    // it.
    struct Dressed : Figure {
        ActorModelBuilder builder{root.transform()};
        size_t parts = 0;
    };
    for (auto _ : state) {
        // The deque constructs the figures in place and never moves them, so the callbacks can
        // hold references to them.
        std::deque<Dressed> figures(figureCount);
        int whole = 0;
        const double begin = MainThreadSeconds();
        for (Dressed& figure : figures) {
            figure.builder.rendererLayer = layer;
            // The first callback requests the five parts. The second counts them: the first four
            // calls add 0 to whole, and the fifth adds 1, so whole is the number of finished
            // figures.
            figure.builder.SetCallbacks(
                [&](AttachmentSlot&, bool) {
                    for (size_t i = 0; i < places.size(); ++i)
                        figure.builder.LoadAttachment(eBodyParts::HP_RH, places[i], wardrobe.parts[i]);
                },
                [&](AttachmentSlot&, bool) { whole += ++figure.parts == places.size(); });
            figure.builder.LoadMainAsset(wardrobe.body);
        }
        int frames = 0;
        // The limit of 10000 frames ends the loop even if a figure never gets all its parts.
        for (; whole < figureCount && frames < 10000; ++frames) wardrobe.world.Frame(0.01f);
        // Taken before the cleaning up, which therefore is not measured.
        state.SetIterationTime(MainThreadSeconds() - begin);
        state.counters["frames"] = frames;
        if (figures.back().objects() != wholeFigure) state.SkipWithError("something is missing");
        // All builders are shut down before any root is destroyed, since each builder was given
        // the transform of its root.
        for (Dressed& figure : figures) figure.builder.OnDestroy();
        for (Dressed& figure : figures) Destroy(figure.root);
        PoolManager::ForceClearDespawned(true, {});
        wardrobe.world.Frame(0.01f);
    }
}

void FiguresDressed_Plain(benchmark::State& state) {
    Wardrobe wardrobe;
    // Both assets are fetched once, before the loop, and shared by all figures.
    auto& moves = wardrobe.Main<RuntimeAnimatorController>("moves.ab");
    auto& cloth = wardrobe.Main<Material>("cloth.ab");
    using Nodes = std::unordered_map<std::string, Transform*>;
    // Copies a template, indexes its nodes by name, and attaches it with the right material and render layer.
    auto putOn = [&](const std::string& bundle, Transform& place, Nodes& nodes) -> SceneObject& {
        SceneObject& copy = Instantiate(wardrobe.Main<Template>(bundle));
        // Filled before the copy gets its parent, so it holds only the copy's own nodes. If a name
        // occurs twice, the node visited last wins.
        copy.ForEachInTree([&](SceneObject& each) { nodes[each.name()] = &each.transform(); });
        copy.transform().SetParent(&place, Placement::Local);
        for (Renderer* each : copy.GetComponentsInChildren<Renderer>(true)) {
            each->SetSharedMaterial(&cloth);
            each->sceneObject().SetLayer(layer);
        }
        return copy;
    };
    for (auto _ : state) {
        std::deque<Figure> figures(figureCount);
        const double begin = MainThreadSeconds();
        for (Figure& figure : figures) {
            // Stays in use for all five parts, because both their places and the bones of the skin
            // are looked up in the body.
            Nodes bones;
            putOn("body.ab", figure.root.transform(), bones).GetComponent<Animator>()->SetController(&moves);
            for (size_t i = 0; i < places.size(); ++i) {
                Nodes nodes;
                // The place must be a bone of the body: an unknown name would give a null pointer,
                // which is dereferenced here.
                SceneObject& part = putOn(fmt::format("part{}.ab", i), *bones[places[i]], nodes);
                auto* skin = part.GetComponent<AttachmentSkinBehavior>();
                // The first four parts have no skin and are finished once attached.
                if (!skin) continue;
                std::vector<Ref<Transform>> bound;
                // The names are resolved among the body's bones, as the part's own template
                // contains none.
                for (const std::string& name : skin->m_BoneInfo.bones) bound.emplace_back(bones[name]);
                skin->_skinedMeshRender->SetRootBone(bones[skin->m_BoneInfo.rootBone]);
                skin->_skinedMeshRender->SetBones(std::move(bound));
            }
        }
        // This frame is timed, as the frames of the other benchmark are.
        wardrobe.world.Frame(0.01f);
        state.SetIterationTime(MainThreadSeconds() - begin);
        if (figures.back().objects() != wholeFigure) state.SkipWithError("something is missing");
        for (Figure& figure : figures) Destroy(figure.root);
        wardrobe.world.Frame(0.01f);
    }
}

// Manual time makes the library use the seconds passed to SetIterationTime instead of its own
// clock.
BENCHMARK(FiguresDressed_Plain)->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK(FiguresDressed)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace client
