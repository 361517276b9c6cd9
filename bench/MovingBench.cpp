// What moves in most frames: short tweens, single elements on a screen of 600, and fading names. The baselines are
// plain loops that only write the same values.
#include <benchmark/benchmark.h>

#include "engine/core/World.h"
#include "engine/device/Device.h"
#include "engine/math/Scalar.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Interface.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/text/TextMeshRenderer.h"

namespace engine {
namespace {

constexpr int things = 1000;

struct Boxes {
    // Stands before the pointers to its boxes and is destroyed after them.
    World world;
    std::vector<Transform*> boxes;
    int arrived = 0;
    Boxes() {
        for (int i = 0; i < things; ++i) boxes.push_back(&SceneObject::Create("Box").transform());
    }
};

// Each tween starts, is checked half-way, completes and calls back.
void TweensComeAndGo(benchmark::State& state) {
    Boxes all;
    for (auto _ : state) {
        for (Transform* box : all.boxes)
            Tweens::MoveLocal(*box, {1, 2, 3}, 0.1f).SetEase(Ease::Linear).OnComplete([&all] { ++all.arrived; });
        // The first step reaches half of the 0.1 seconds and the second ends at 0.11, past the
        // end. So no tween is carried over into the next iteration.
        Tweens::Advance(0.05f, 0.05f);
        Tweens::Advance(0.06f, 0.06f);
    }
    // Each iteration must bring 1,000 arrivals, so 50 iterations need 50,000.
    if (all.arrived != int(state.iterations()) * things) state.SkipWithError("some never arrived");
    // Tweens are kept outside the boxes, so they are cleared before the boxes go.
    Tweens::Clear();
}
void PunchesComeAndGo(benchmark::State& state) {
    Boxes all;
    for (auto _ : state) {
        for (Transform* box : all.boxes) Tweens::Punch(*box, Tweens::Channel::LocalScale, {0.2f, 0.2f, 1}, 0.5f, 2);
        // The two steps add up to 0.65, which is more than the 0.5 given to Punch.
        Tweens::Advance(0.05f, 0.05f);
        Tweens::Advance(0.6f, 0.6f);
    }
    Tweens::Clear();
}
void PlainMoves(benchmark::State& state) {
    Boxes all;
    for (auto _ : state)
        for (float share : {0.5f, 1.0f})
            for (Transform* box : all.boxes) {
                // Writes (0.5, 1, 1.5) and then (1, 2, 3), the values that a linear tween has at
                // these two steps.
                box->SetLocalPosition(Lerp(Vec3::zero, Vec3{1, 2, 3}, share));
                if (share == 1) ++all.arrived;
            }
    // Keeps the compiler from dropping the count as unused.
    benchmark::DoNotOptimize(all.arrived);
}
BENCHMARK(PlainMoves);
BENCHMARK(TweensComeAndGo);
BENCHMARK(PunchesComeAndGo);

// 600 images in 30 columns, of which one or a few change.
struct FullScreen {
    // Declared before the world, so it still exists while the world is destroyed.
    NullDevice device;
    World world;
    Canvas* canvas;
    std::vector<UIImage*> images;
    Ref<CanvasGroup> group;

    FullScreen() {
        InstallInterface(world);
        canvas = &SceneObject::Create("Canvas").AddComponent<Canvas>();
        for (int i = 0; i < 600; ++i) Add(canvas->transform(), i);
        group = &SceneObject::Create("Group", &canvas->transform()).AddComponent<CanvasGroup>();
        // Ten more images with the numbers 0 to 9, which puts them at the same offsets as the
        // first ten, but inside the group.
        for (int i = 0; i < 10; ++i) Add(group->transform(), i);
        // Takes the first updates of the new screen out of the timing.
        for (int i = 0; i < 4; ++i) Interface::Update();
    }
    void Add(Transform& parent, int i) {
        UIImage& image = SceneObject::Create("Box", &parent).AddComponent<UIImage>();
        image.rectTransform().SetSizeDelta({36, 36});
        // Cells are 40 apart and images 36 wide, so neighbours don't touch. Image 47 is in column
        // 17 of row 1: x = 17 * 40 - 600 = 80 and y = 40 - 300 = -260.
        image.rectTransform().SetAnchoredPosition({float(i % 30) * 40 - 600, float(i / 30) * 40 - 300});
        images.push_back(&image);
    }
};

void FullScreenStill(benchmark::State& state) {
    FullScreen screen;
    // Nothing changes, so this is what an update costs on a screen at rest.
    for (auto _ : state) Interface::Update();
}
void FullScreenOneMoves(benchmark::State& state) {
    FullScreen screen;
    int frame = 0;
    for (auto _ : state) {
        // x goes from -599 up to 599 and then starts again at -600, so the position differs in
        // each frame and no update finds the image at rest.
        screen.images[300]->rectTransform().SetAnchoredPosition({float(++frame % 1200) - 600, 7});
        Interface::Update();
    }
    state.counters["builds"] = double(screen.canvas->picture().builds) / double(state.iterations());
}
void FullScreenGroupFades(benchmark::State& state) {
    FullScreen screen;
    int frame = 0;
    for (auto _ : state) {
        // Steps of 0.01 up to 0.99, then 0. Only the group's ten images lie under it.
        screen.group->SetAlpha(float(++frame % 100) / 100);
        Interface::Update();
    }
    state.counters["builds"] = double(screen.canvas->picture().builds) / double(state.iterations());
}
// Scrolls a masked list of 20 lines.
void FullScreenListScrolls(benchmark::State& state) {
    FullScreen screen;
    SceneObject& view = SceneObject::Create("View", &screen.canvas->transform());
    view.AddComponent<RectMask>();
    RectTransform& content = RectTransform::Of(SceneObject::Create("Content", &view.transform()));
    for (int i = 0; i < 20; ++i) screen.Add(content, i * 30);
    int frame = 0;
    for (auto _ : state) {
        // Moves the parent alone; the lines keep their own positions and follow it.
        content.SetAnchoredPosition({0, float(++frame % 400)});
        Interface::Update();
    }
    state.counters["builds"] = double(screen.canvas->picture().builds) / double(state.iterations());
}
BENCHMARK(FullScreenStill);
BENCHMARK(FullScreenOneMoves);
BENCHMARK(FullScreenGroupFades);
BENCHMARK(FullScreenListScrolls);

// Fades 100 overhead names.
void NamesFade(benchmark::State& state) {
    NullDevice device;
    World world;
    InstallInterface(world);
    std::vector<TextMeshRenderer*> names;
    for (int i = 0; i < 100; ++i) {
        names.push_back(&SceneObject::Create("Name").AddComponent<TextMeshRenderer>());
        // The number makes each text different.
        names.back()->SetText(fmt::format("Traveller {}", i));
    }
    // The first frame with the new texts isn't timed.
    world.Frame(0.02f);
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        // The alpha changes in each frame: frame 150 gives 0.5.
        for (TextMeshRenderer* name : names) name->SetColor(Color::white.withAlpha(float(frame % 100) / 100));
        world.Frame(0.02f);
    }
}
BENCHMARK(NamesFade);

}  // namespace
}  // namespace engine
