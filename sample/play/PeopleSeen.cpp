#include "sample/play/PeopleSeen.h"

#include <algorithm>

#include "client/frame/config/SceneDefault.h"
#include "engine/render/Image.h"
#include "engine/render/Render.h"

namespace sample {

using namespace engine;

static Image PictureOf(Camera& eye) {
    Render::DrawCamera(eye);
    return Render::screen().Read();
}

std::vector<bool> PeopleInPicture() {
    Camera* eye = Camera::main();
    if (!eye) return {};
    const Image before = PictureOf(*eye);
    // The player's own hero is on the second layer while it casts a true shadow.
    const int people = 1 << client::SceneDefault::LAYER_ACTOR | 1 << client::SceneDefault::LAYER_SHADOWCAST;
    const int all = std::exchange(eye->cullingMask, eye->cullingMask & ~people);
    const Image without = PictureOf(*eye);
    eye->cullingMask = all;
    // Draws the people a second time. Pixels that differ between the two pictures with people change by themselves, so
    // they don't count.
    const Image with = PictureOf(*eye);
    std::vector<bool> shown(with.pixels.size() / 4);
    for (size_t i = 0; i < shown.size(); ++i) {
        auto differs = [&](const Image& other) {
            return !std::equal(&with.pixels[4 * i], &with.pixels[4 * i + 3], &other.pixels[4 * i]);
        };
        shown[i] = differs(without) && !differs(before);
    }
    return shown;
}

size_t PixelsOfPeople() {
    const std::vector<bool> shown = PeopleInPicture();
    return size_t(std::count(shown.begin(), shown.end(), true));
}

}  // namespace sample
