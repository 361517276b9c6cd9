// Shows the sample scenes: --list names them, --scene NAME opens one. The left and right keys lead to its neighbours.
#define SDL_MAIN_HANDLED
#include <SDL.h>

#include <cstdio>

#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/device/Window.h"
#include "engine/files/Files.h"
#include "engine/render/Render.h"
#include "sample/scenes/SampleScenes.h"

namespace {

using namespace engine;
using sample::SampleScenes;

int Find(const std::string& name) {
    for (size_t i = 0; i < SampleScenes::all().size(); ++i)
        if (SampleScenes::all()[i].name == name) return int(i);
    return -1;
}

void Run(int scene) {
    Window window("Sample scenes", 1280, 720);
    std::unique_ptr<Device> device = Device::ForWindow(window);
    World world;
    InstallRender(world, *device);
    const int count = int(SampleScenes::all().size());
    auto show = [&] {
        const sample::SampleScene& shown = SampleScenes::all()[size_t(scene)];
        std::printf("%s: %s\n", shown.name.c_str(), shown.about.c_str());
        Scenes::Load(shown.name);
    };
    window.events.Add([&](const SDL_Event& event) {
        if (event.type != SDL_KEYDOWN) return;
        const int step = int(event.key.keysym.sym == SDLK_RIGHT) - int(event.key.keysym.sym == SDLK_LEFT);
        if (event.key.keysym.sym == SDLK_ESCAPE) world.Quit();
        if (step) scene = (scene + step + count) % count, show();
    });
    show();
    for (double last = Time::realTime(); !window.closed() && !world.quitAsked();) {
        window.Poll();
        const double now = Time::realTime();
        world.Frame(float(std::min(now - last, 0.1)));
        last = now;
    }
}

// Two seconds into the scene, without a window.
void Paint(int scene, const std::string& file) {
    std::unique_ptr<Device> device = Device::OffScreen(1280, 720);
    World world;
    InstallRender(world, *device);
    Scenes::Load(SampleScenes::all()[size_t(scene)].name);
    for (int i = 0; i < 50; ++i) world.Frame(0.04f);
    WriteAtomically(file, EncodePng(Render::screen().Read()));
}

}  // namespace

int main(int count, char** words) try {
    SampleScenes::Install();
    const std::vector<std::string> arguments(words + 1, words + count);
    if (arguments.empty() || arguments[0] != "--scene" || arguments.size() < 2) {
        for (const sample::SampleScene& scene : SampleScenes::all())
            std::printf("%-12s %s\n", scene.name.c_str(), scene.about.c_str());
        return 0;
    }
    const int scene = Find(arguments[1]);
    if (scene < 0) {
        std::fprintf(stderr, "There is no scene \"%s\"; --list names them.\n", arguments[1].c_str());
        return 1;
    }
    if (arguments.size() == 4 && arguments[2] == "--picture")
        Paint(scene, arguments[3]);
    else
        Run(scene);
    return 0;
} catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    return 1;
}
