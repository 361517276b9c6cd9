// A frame with 200 moving signs in view (a name and a bar of two pictures each) and 50 flying texts, one of them new.
// Beside it a plain loop that takes the same places through the same cameras and curves and writes the same corners
// into one list.
#include <benchmark/benchmark.h>

#include "engine/core/World.h"
#include "engine/device/Device.h"
#include "engine/ui/CanvasPicture.h"
#include "tests/hud/Crowd.h"

namespace client {
namespace {

struct CrowdedScreen {
    NullDevice device;
    World world;
    std::unique_ptr<Crowd> crowd;

    CrowdedScreen() {
        InstallInterface(world);
        Tweens::Install(world);
        crowd = std::make_unique<Crowd>(200);
        world.Frame(Crowd::step);
        for (int i = 0; i < 150; ++i) crowd->Step();
    }
    ~CrowdedScreen() { world.Quit(); }
};

void SignsFrame(benchmark::State& state) {
    CrowdedScreen screen;
    for (auto _ : state) screen.crowd->Step();
}

struct Corner {
    Vec3 position;
    Vec2 uv;
    Color32 color;
};

void SignsPlainLoop(benchmark::State& state) {
    CrowdedScreen screen;
    Crowd& crowd = *screen.crowd;
    constexpr size_t letters = 6, pictures = 2, digits = 4, flying = 50;  // blanks draw nothing
    std::vector<Corner> list(crowd.walkers.size() * (letters + pictures) * 4 + flying * digits * 4);
    std::vector<Corner> sign((letters + pictures) * 4), text(digits * 4);
    for (size_t i = 0; i < sign.size(); ++i)
        sign[i] = {{float(i / 4) * 8 + float(i & 1) * 7, float(i & 2) * 5, 0}, {}, {}};
    std::copy_n(sign.begin(), text.size(), text.begin());
    struct Flight {
        Vec3 from, way;
        float age = 0;
    };
    std::vector<Flight> flights(flying);
    size_t next = 0;
    const Camera& camera = *GameFrame::mainCamera();
    auto write = [&](size_t& at, const std::vector<Corner>& shape, const Vec3& place, float scale, float alpha) {
        for (const Corner& corner : shape) {
            list[at] = corner;
            list[at].position = place + corner.position * scale;
            list[at++].color[3] = uint8_t(alpha * 255);
        }
    };
    auto project = [&](const Vec3& place) {
        return GameFrame::UICamera.ScreenToWorldPoint(0, camera.WorldToScreen(place));
    };
    for (auto _ : state) {
        crowd.Walk();
        size_t at = 0;
        for (const Crowd::Walker& each : crowd.walkers)
            write(at, sign, project(each.place), 1, crowd.fade.Evaluate(each.distance2CameraSQ()));
        const Vec3 born = project(crowd.walkers[next].place);
        flights[next++ % flying] = {born, (project(crowd.walkers[next % 200].place + Vec3::right) - born).normalized()};
        next %= 200;
        for (Flight& each : flights) {
            each.age += Crowd::step;
            const float way = Evaluate(Ease::OutQuad, std::min(each.age / 0.9f, 1.0f)) * 2;
            write(at, text, each.from + each.way * way, 1, std::clamp(2 - each.age / 0.49f, 0.0f, 1.0f));
        }
        benchmark::DoNotOptimize(list.data());
        benchmark::ClobberMemory();
    }
}

BENCHMARK(SignsPlainLoop);
BENCHMARK(SignsFrame);

}  // namespace
}  // namespace client
