#include "engine/render/image/ImagePasses.h"

#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Painter.h"

namespace engine {
namespace {

template <class Which>
bool HasPass(const Camera& camera, Which which) {
    const auto& components = camera.sceneObject().components();
    return std::any_of(components.begin(), components.end(), [&](const auto& component) {
        auto* pass = dynamic_cast<const ImagePass*>(component.get());
        return pass && component->activeAndEnabled() && which(*pass);
    });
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

bool ImagePasses::ReadDepth(const Camera& camera) {
    return HasPass(camera, [](const ImagePass& pass) { return pass.readsDepth(); });
}

// The passes only get the camera's own part of the image, so they can't change the rest.
void ImagePasses::Apply(const Camera& camera, RenderTexture& picture, const PixelRect& rect) {
    if (!HasPass(camera, [](const ImagePass&) { return true; })) return;
    const PixelRect whole{0, 0, picture.width(), picture.height()};
    const int left = std::max(rect.x, 0), bottom = std::max(rect.y, 0),
              width = std::min(rect.x + rect.width, whole.width) - left,
              height = std::min(rect.y + rect.height, whole.height) - bottom;
    Painter& painter = Painter::current();
    Strong<RenderTexture> part = &picture;
    if (width < whole.width || height < whole.height) {
        part = RenderTexture::Temporary(width, height, 0, picture.format());
        painter.NewRound();
        painter.Blit(picture, *part, {-left, -bottom, whole.width, whole.height});
    }
    Shader::globals().SetVector("_CameraDepthPart",
                                {float(width) / float(whole.width), float(height) / float(whole.height),
                                 float(left) / float(whole.width), float(bottom) / float(whole.height)});
    const Strong<RenderTexture> changed = PassOn(camera, *part);
    if (changed == part) return;
    painter.NewRound();
    painter.Blit(*changed, picture, {left, bottom, width, height});
}

}  // namespace engine
