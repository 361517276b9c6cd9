/*
 * Collects what all enabled passes of a camera want to change and runs them on that part of the
 * image in one chain. `Apply` first unites their rectangles, copies out that area if it is smaller
 * than the image, hands it to `PassOn` and copies the result back. In `PassOn`, each pass reads
 * what the last one that drew has left and draws into a temporary texture of its own.
 */
#include "engine/render/image/ImagePasses.h"

#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Painter.h"

namespace engine {
namespace {

template <class Visit>
void ForEachPass(const Camera& camera, Visit visit) {
    for (const auto& component : camera.sceneObject().components())
        if (auto* pass = dynamic_cast<const ImagePass*>(component.get()); pass && component->activeAndEnabled())
            visit(*pass);
}

// Runs all passes and returns the result, which is `picture` itself if no pass has drawn anything.
Strong<RenderTexture> PassOn(const Camera& camera, RenderTexture& picture) {
    Strong<RenderTexture> source = &picture;
    const auto& components = camera.sceneObject().components();
    for (size_t i = 0; i < components.size(); ++i) {
        Component* component = components[i].get();
        auto* pass = dynamic_cast<ImagePass*>(component);
        if (!pass || !component->activeAndEnabled()) continue;
        Strong<RenderTexture> target = RenderTexture::Temporary(picture.width(), picture.height(), 0, picture.format());
        // The counter tells whether the pass has drawn. If not, `source` stays as it is and the
        // next pass reads the same image, so a pass may simply return. An exception ends only its
        // own pass.
        const uint64_t before = target->drawings;
        try {
            pass->OnRenderImage(*source, *target);
        } catch (const std::exception& e) {
            LogException(e, fmt::format("OnRenderImage of {}", component->Describe()));
        }
        if (target->drawings != before) source = target;
    }
    return source;
}

}  // namespace

bool ImagePasses::Exist(const Camera& camera) {
    bool doExist = false;
    ForEachPass(camera, [&](const ImagePass&) { doExist = true; });
    return doExist;
}

bool ImagePasses::ReadDepth(const Camera& camera) {
    bool doRead = false;
    ForEachPass(camera, [&](const ImagePass& pass) { doRead |= pass.readsDepth(); });
    return doRead;
}

// The passes only get the part of the image that they may change, so they can't change the rest.
void ImagePasses::Apply(const Camera& camera, RenderTexture& picture) {
    const PixelRect whole{0, 0, picture.width(), picture.height()};
    // The rectangle starts inside out, so without any pass the width is negative and `Apply`
    // returns. Each pass can only widen it: parts from 100 to 300 and from 200 to 500 give 100 to
    // 500.
    int left = whole.width, bottom = whole.height, right = 0, top = 0;
    ForEachPass(camera, [&](const ImagePass& pass) {
        const PixelRect part = pass.partToChange(camera);
        left = std::clamp(part.x, 0, left);
        bottom = std::clamp(part.y, 0, bottom);
        right = std::clamp(part.x + part.width, right, whole.width);
        top = std::clamp(part.y + part.height, top, whole.height);
    });
    const int width = right - left, height = top - bottom;
    if (width <= 0 || height <= 0) return;
    Painter& painter = Painter::current();
    Strong<RenderTexture> part = &picture;
    if (width < whole.width || height < whole.height) {
        part = RenderTexture::Temporary(width, height, 0, picture.format());
        painter.NewRound();
        painter.Blit(picture, *part, {-left, -bottom, whole.width, whole.height});
    }
    // The passes see only a part of the image, but the depth texture covers all of it. Scale and
    // offset lead from one to the other: a part 400 wide, starting at 200 of 800, gets a scale of
    // 0.5 and an offset of 0.25.
    Shader::globals().SetVector("_CameraDepthPart",
                                {float(width) / float(whole.width), float(height) / float(whole.height),
                                 float(left) / float(whole.width), float(bottom) / float(whole.height)});
    const Strong<RenderTexture> changed = PassOn(camera, *part);
    if (changed == part) return;
    painter.NewRound();
    painter.Blit(*changed, picture, {left, bottom, width, height});
}

}  // namespace engine
