// A frame with 200 moving overhead displays in view (a name, and a health bar of two images) and 50 floating texts, one
// of them new. The baseline is a plain loop that projects the same positions, evaluates the same curves and writes the
// same vertices into one list. Another case measures the cost of keeping names from overlapping.
#include <benchmark/benchmark.h>

#include "client/hud/overhead/NameStepsUp.h"
#include "engine/core/World.h"
#include "engine/device/Device.h"
#include "engine/render/CameraView.h"
#include "tests/hud/Crowd.h"

namespace client {
namespace {

struct CrowdedScreen {
    NullDevice device;
    World world;
    std::unique_ptr<Crowd> crowd;

    explicit CrowdedScreen(int count = 200) {
        InstallInterface(world);
        Tweens::Install(world);
        crowd = std::make_unique<Crowd>(count);
        world.Frame(Crowd::step);
        for (int i = 0; i < 150; ++i) crowd->Step();
    }
    ~CrowdedScreen() { world.Quit(); }
};

void SignsFrame(benchmark::State& state) {
    CrowdedScreen screen;
    for (auto _ : state) screen.crowd->Step();
}

void LetStepUp(HUDComponent& sign) {
    Text* name = sign.GetComponentText("name");
    SceneObject& parts = SceneObject::Create("parts", &sign.transform());
    RectTransform::Of(parts);
    name->transform().SetParent(&parts.transform(), Placement::Local);
    parts.AddComponent<NameStepsUp>([&](NameStepsUp& made) { made.words = name; });
}

void NamesFrame(benchmark::State& state) {
    CrowdedScreen screen(int(state.range(0)));
    if (state.range(1))
        for (HUDComponent* sign : screen.crowd->signs) LetStepUp(*sign);
    for (auto _ : state) {
        screen.crowd->Walk();
        screen.world.Frame(Crowd::step);
    }
}

// The vertex format of canvases.
struct Corner {
    Vec3 position;
    Vec2 uv;
    Color color;
};

void SignsPlainLoop(benchmark::State& state) {
    CrowdedScreen screen;
    Crowd& crowd = *screen.crowd;
    // drawn quads: letters (without spaces) and images of each overhead display, digits of each flying text; number of
    // flying texts
    constexpr size_t letters = 6, pictures = 2, digits = 4, flying = 50;
    std::vector<Corner> list(crowd.walkers.size() * (letters + pictures) * 4 + flying * digits * 4);
    std::vector<Rect> sign, text;
    for (size_t i = 0; i < letters + pictures; ++i) sign.push_back({float(i) * 8, 0, 7, 5});
    text.assign(sign.begin(), sign.begin() + digits);
    struct Flight {
        Vec3 from, way;
        float age = 0;
    };
    std::vector<Flight> flights(flying);
    size_t next = 0;
    for (auto _ : state) {
        const CameraView world(*GameFrame::mainCamera()), interface(*GameFrame::UICamera.GetCamera(0));
        const auto project = [&](const Vec3& place) { return interface.ScreenToWorld(world.WorldToScreen(place)); };
        Corner* to = list.data();
        const auto write = [&](const std::vector<Rect>& shape, const Vec3& place, float alpha) {
            const Color color{1, 1, 1, alpha};
            for (const Rect& each : shape) {
                const float left = place.x + each.x, low = place.y + each.y;
                const float right = left + each.width, high = low + each.height;
                *to++ = {{left, low, place.z}, {0, 0}, color};
                *to++ = {{left, high, place.z}, {0, 1}, color};
                *to++ = {{right, high, place.z}, {1, 1}, color};
                *to++ = {{right, low, place.z}, {1, 0}, color};
            }
        };
        crowd.Walk();
        for (const Crowd::Walker& each : crowd.walkers)
            write(sign, project(each.place), crowd.fade.Evaluate(each.distance2CameraSQ()));
        const Vec3& struck = crowd.walkers[next % crowd.walkers.size()].place;
        const Vec3 born = project(struck);
        flights[next++ % flying] = {born, (project(struck + Vec3::right) - born).normalized()};
        for (Flight& each : flights) {
            each.age += Crowd::step;
            const float way = Evaluate(Ease::OutQuad, std::min(each.age / 0.9f, 1.0f)) * 2;
            write(text, each.from + each.way * way, std::clamp(2 - each.age / 0.49f, 0.0f, 1.0f));
        }
        benchmark::DoNotOptimize(list.data());
        benchmark::ClobberMemory();
    }
}

BENCHMARK(SignsPlainLoop);
BENCHMARK(SignsFrame);
BENCHMARK(NamesFrame)->ArgNames({"names", "clear"})->ArgsProduct({{200, 400}, {0, 1}})->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace client
