// Opening a bundle with all its assets, compared with reading and inflating the same bytes; and copying a tree of
// objects, compared with building the same tree by hand.
#include <benchmark/benchmark.h>

#include "engine/content/Bundle.h"
#include "engine/content/Template.h"
#include "engine/content/TextAsset.h"
#include "engine/core/World.h"
#include "engine/files/Files.h"
#include "engine/files/ZipReader.h"
#include "engine/files/ZipWriter.h"

namespace engine {
namespace {

// Each of these becomes one text file and one index record, so the archive holds 200 texts plus
// index.json.
constexpr int assets = 200;

// Builds the archive on the first call and returns the same path on every later one, as both
// statics are initialised only once. The folder is declared before the path because the lambda
// writes into it.
const fs::path& BundleFile() {
    static ScratchFolder folder;
    static const fs::path path = [] {
        ZipWriter zip;
        std::string index;
        for (int i = 0; i < assets; ++i) {
            std::string text;
            for (int line = 0; line < 400; ++line)
                text += fmt::format("{} line {} of asset {}\n", line * 7919 % 1013, line, i);
            zip.Add(fmt::format("{}.txt", i), text);
            index +=
                fmt::format("{}{{\"name\":\"asset{}\",\"kind\":\"text\",\"file\":\"{}.txt\"}}", i ? "," : "", i, i);
        }
        // This has to follow the loop, since the index is complete only then.
        zip.Add("index.json", fmt::format("{{\"bundle\":\"bench.ab\",\"assets\":[{}]}}", index));
        zip.WriteTo(folder / "bench.ab");
        return folder / "bench.ab";
    }();
    return path;
}

void BundleOurs(benchmark::State& state) {
    World world;
    AddContentKinds();
    size_t bytes = 0;
    for (auto _ : state) {
        // Starting from zero in each pass leaves the size of a single pass, which is multiplied by
        // the iterations below.
        bytes = 0;
        Bundle* bundle = Bundle::Open(BundleFile());
        for (TextAsset* asset : bundle->LoadAll<TextAsset>()) bytes += asset->bytes().size();
        // Unloading is part of the timed loop, so its cost counts as well.
        bundle->Unload(UnloadAssets::Yes);
    }
    state.SetBytesProcessed(int64_t(state.iterations()) * int64_t(bytes));
}

void BundleInflateOnly(benchmark::State& state) {
    size_t bytes = 0;
    for (auto _ : state) {
        bytes = 0;
        ZipReader zip = ZipReader::FromFile(BundleFile());
        // Reads every entry, index.json included, whereas the benchmark above counts only the
        // bytes of text assets.
        for (size_t i = 0; i < zip.entries().size(); ++i) bytes += zip.Read(i).size();
    }
    state.SetBytesProcessed(int64_t(state.iterations()) * int64_t(bytes));
}

struct Limb : Component {
    Ref<Transform> bone;
    Ref<Limb> next;
    std::vector<float> angles{1, 2, 3};
    std::string tag = "a limb with a name";
    int a = 1, b = 2, c = 3;
    float d = 4, e = 5;
    // Boost.Describe knows only the members listed here, so a new field has to be added to the
    // list as well.
    BOOST_DESCRIBE_CLASS(Limb, (Component), (bone, next, angles, tag, a, b, c, d, e), (), ())
};

// Creates a tree of 40 objects, each with a component that refers to its neighbour.
SceneObject& MakeFigure() {
    SceneObject& root = SceneObject::Create("Figure");
    Limb* last = nullptr;
    for (int i = 0; i < 40; ++i) {
        SceneObject& part = i ? SceneObject::Create("Part", last ? &last->transform() : &root.transform()) : root;
        Limb& limb = part.AddComponent<Limb>();
        limb.bone = &part.transform();
        limb.next = last;
        last = &limb;
        // After every fifth part the next chain starts at the root again: parts 1 to 5 hang below
        // each other, part 6 hangs below the root, and the last chain is 36 to 39.
        if (i % 5 == 0) last = root.GetComponent<Limb>();
    }
    return root;
}

void FigureCopied(benchmark::State& state) {
    World world;
    Register<Limb>("Bench.Limb");
    SceneObject& original = MakeFigure();
    for (auto _ : state) {
        SceneObject& copy = Instantiate(original);
        // The copy is removed while the clock is stopped, so only Instantiate is measured.
        state.PauseTiming();
        DestroyImmediate(copy);
        world.Frame(0.001f);
        state.ResumeTiming();
    }
}

void FigureByHand(benchmark::State& state) {
    World world;
    Register<Limb>("Bench.Limb");
    for (auto _ : state) {
        SceneObject& made = MakeFigure();
        state.PauseTiming();
        DestroyImmediate(made);
        world.Frame(0.001f);
        state.ResumeTiming();
    }
}

BENCHMARK(BundleOurs)->Unit(benchmark::kMicrosecond);
BENCHMARK(BundleInflateOnly)->Unit(benchmark::kMicrosecond);
BENCHMARK(FigureCopied)->Unit(benchmark::kMicrosecond);
BENCHMARK(FigureByHand)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
