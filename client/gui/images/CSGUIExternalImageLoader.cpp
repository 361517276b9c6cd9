#include "client/gui/images/CSGUIExternalImageLoader.h"

#include "client/assets/loaders/TextureUtils.h"
#include "client/files/FileNameTranslator.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/files/Files.h"
#include "engine/text/Text.h"
#include "engine/ui/InterfaceTweens.h"

namespace client {

void CSGUIExternalImageLoader::Awake() {
    _hasAwaken = true;
    if (!image) image = GetComponent<UIImage>();
    if (!preloadFilename.empty()) LoadTexture(preloadPathType, preloadFilename);
}
void CSGUIExternalImageLoader::OnDestroy() {
    wait_.Stop();
    fade_.Kill();
    shown_ = nullptr;
}

void CSGUIExternalImageLoader::LoadTexture(PathType pathType, const std::string& filename) {
    preloadPathType = pathType;
    preloadFilename = filename;
    if (!_hasAwaken) return;
    std::exchange(wait_, {}).Stop();
    shown_ = RequestFor({pathType, filename});
    SequenceHandle wait = RunSequence(Wait(this, shown_));
    if (!wait.isDone()) wait_ = wait;
}

CSGUIExternalImageLoader::Request CSGUIExternalImageLoader::RequestFor(const Key& key) {
    std::erase_if(s_loadRequest, [](const auto& entry) { return entry.second.expired(); });
    if (const Request known = s_loadRequest[key].lock()) return known;
    const Request request = std::make_shared<CSGUIExternalImageLoaderRequest>();
    request->filename = key.second;
    s_loadRequest[key] = request;
    RunSequence(Fetch(key, request));
    return request;
}

// Loads the texture of a request, which several components may share. A failed request is removed, so that the next
// component tries again.
Sequence CSGUIExternalImageLoader::Fetch(Key key, Request request) {
    const auto& [pathType, filename] = key;
    try {
        if (pathType == PathType::localFiles)
            request->texture = TextureUtils::LoadFile(JoinInside(GamePath::writablePath, filename).string());
        else if (pathType == PathType::streamingAsset)
            co_await TextureUtils::Fetch(JoinPath(GamePath::streamingAssetsUrl,
                                                  FileNameTranslator::Translate(JoinInside("", filename).string())),
                                         &request->texture);
        else if (pathType == PathType::absoluteURL)
            co_await TextureUtils::Fetch(filename, &request->texture);
    } catch (const std::exception& e) {
        LogError("{}", e.what());
    }
    if (!request->texture) s_loadRequest.erase(key);
    request->IsDone = true;
}

Sequence CSGUIExternalImageLoader::Wait(CSGUIExternalImageLoader* self, Request request) {
    const uint32_t wish = self->image ? self->image->Wish() : 0;
    co_await request;
    self->wait_ = {};
    if (!request->texture || !self->image || self->image->wish() != wish) co_return;
    const Color before = self->image->color();
    self->ParseLoaded(*request);
    if (self->loadFinishDuration <= 0) co_return;
    self->image->SetColor(before);
    self->fade_.Kill();
    self->fade_ = InterfaceTweens::Colorize(*self->image, self->loadFinishColor, self->loadFinishDuration);
}

void CSGUIExternalImageLoader::ParseLoaded(const CSGUIExternalImageLoaderRequest& request) {
    const size_t at = request.filename.rfind('@');
    std::vector<std::string> options;
    if (at != std::string::npos)
        options = Split(std::string_view(request.filename).substr(at + 1, request.filename.rfind('.') - at - 1), '-');
    const auto number = [&](size_t i) {
        if (const auto value = i < options.size() ? ParseNumber<int>(options[i]) : std::nullopt) return *value;
        throw FormatError(fmt::format("\"{}\" has options that can't be read", request.filename));
    };
    Sprite::Form form;
    if (image->imageType() != ImageType::Filled) {
        ImageType type = ImageType::Simple;
        if (!options.empty() && options[0] == "f") {
            image->SetFillMethod(FillMethod(std::clamp(number(1), 0, int(FillMethod::Radial360))));
            type = ImageType::Filled;
        } else if (!options.empty() && options[0] == "s") {
            form.border = {float(number(1)), float(number(2)), float(number(3)), float(number(4))};
            type = ImageType::Sliced;
        }
        image->SetImageType(type);
    }
    const Rect all{0, 0, float(request.texture->width()), float(request.texture->height())};
    image->SetOverrideSprite(Sprite::Make(request.texture.get(), all, form).get());
    if (loadFinishIsNativeSize) image->SetNativeSize();
    image->SetColor(loadFinishColor);
}

}  // namespace client
