#include "sample/play/PeopleSeen.h"

#include "client/frame/config/SceneDefault.h"
#include "engine/render/Image.h"
#include "engine/render/Render.h"

namespace sample {

using namespace engine;

static Image Picture() {
    Render::DrawFrame();
    return Render::screen().Read();
}

size_t PixelsOfPeople() {
    Camera* eye = Camera::main();
    if (!eye) return 0;
    Render::draws = true;
    const Image before = Picture();
    const int all = std::exchange(eye->cullingMask, eye->cullingMask & ~(1 << client::SceneDefault::LAYER_ACTOR));
    const Image without = Picture();
    eye->cullingMask = all;
    // Draws the people a second time. Pixels that differ between the two pictures with people change by themselves, so
    // they don't count.
    const Image with = Picture();
    size_t pixels = 0;
    for (size_t i = 0; i < with.pixels.size(); i += 4) {
        auto differs = [&](const Image& other) {
            return !std::equal(&with.pixels[i], &with.pixels[i + 3], &other.pixels[i]);
        };
        pixels += differs(without) && !differs(before);
    }
    return pixels;
}

}  // namespace sample
