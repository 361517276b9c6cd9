/*
 * Serves one texture request at a time for each loader. LoadTexture records the request in the
 * loader's fields and starts Load, which picks a local file or an address, has WebPicture decode
 * the image and passes the texture to the callback. m_LoadingPathType doubles as the busy flag, so
 * both Cancel and the end of Load reset it.
 */
#include "client/assets/loaders/WebTextureLoader.h"

#include "client/assets/loaders/WebPicture.h"
#include "client/files/FileNameTranslator.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/render/Image.h"
#include "engine/web/WebRequest.h"

namespace client {

void WebTextureLoader::LoadTexture(PathType pathType, const std::string& filename, Callback callback) {
    if (isLoading() && m_LoadingPathType == pathType && m_LoadingFileName == filename) return;
    Cancel();
    // Comes after Cancel, so a path type beyond absoluteURL starts nothing but still ends the
    // current load.
    if (pathType > PathType::absoluteURL) return;
    m_LoadingPathType = pathType;
    m_LoadingFileName = filename;
    SequenceHandle load = RunSequence(Load(this, std::move(callback)));
    // The load may finish inside RunSequence, and its callback may then have destroyed this loader
    // or started another load. So members are touched only if this load is still waiting.
    if (!load.isDone()) m_CurrentCoroutine = load;
}

void WebTextureLoader::Cancel() {
    m_LoadingPathType = PathType::unknown;
    std::exchange(m_CurrentCoroutine, {}).Stop();
}

// Loads a texture from a file. If the file was downloaded from `address` earlier, it is subject to the same limits as a
// new download.
Sequence WebTextureLoader::LoadFile(std::string path, std::string address, bool fullSize, Strong<Texture>* texture) {
    Image image;
    co_await WebPicture::Unpack(std::string(AsText(ReadFile(path))), address, &image);
    *texture = fullSize ? Texture::From(PixelFormat::Rgba8, image.width, image.height, std::move(image.pixels))
                        : Texture::From(image);
    (*texture)->SetName(path);
}

// Runs the current load. `self` stays valid, since a loader stops this sequence before it is destroyed.
Sequence WebTextureLoader::Load(WebTextureLoader* self, Callback callback) {
    const PathType type = self->m_LoadingPathType;
    const std::string name = self->m_LoadingFileName;
    const bool isLocal = type == PathType::localFiles || type == PathType::localFilesBundlePath;
    const std::string folder =
        type == PathType::localFiles ? GamePath::writablePath : GamePath::writableAssetBundlePath;
    Strong<Texture> texture;
    try {
        std::string address = name;
        const std::string path = isLocal ? JoinInside(folder, name).string() : "";
        if (isLocal && std::filesystem::exists(path)) {
            // The address only decides which size limit applies; nothing is fetched from it. If
            // the file exists but can't be decoded, the exception skips the download below.
            const bool isKept = self->loadFallbackType == LoadFallbackType::loadFromWeb;
            co_await LoadFile(path, isKept ? self->downloadURL + name : "file://" + path,
                              self->dontScaleTextureWithQualitySettings, &texture);
        } else if (isLocal && self->loadFallbackType == LoadFallbackType::loadFromWeb) {
            address = self->downloadURL + name;
        } else if (type == PathType::streamingAsset ||
                   (isLocal && self->loadFallbackType == LoadFallbackType::loadFromStreamingAsset)) {
            address =
                JoinPath(GamePath::streamingAssetsUrl, FileNameTranslator::Translate(JoinInside("", name).string()));
        } else if (isLocal) {
            throw FileNotFound(fmt::format("WebTextureLoader.LoadTextureFromLocalPath path:{} url:{}", folder, name));
        }
        if (!texture) {
            WebRequest request = WebRequest::Get(address);
            request.Send();
            co_await request;
            if (request.result() != WebResult::Success)
                throw FileError(
                    fmt::format("WebTextureLoader.LoadTextureFromAbsoluteURL_Impl : {}", request.error().value_or("")));
            const std::string content = request.TakeContent();
            Image image;
            co_await WebPicture::Unpack(content, address, &image);
            texture = Texture::From(image);
            // Stored only after decoding succeeded, so data that is no image isn't found here the
            // next time. If writing fails, the error is logged, but the texture is already set and
            // the callback still runs.
            if (isLocal && self->loadFallbackType == LoadFallbackType::loadFromWeb) {
                WriteAtomically(path, content);
                co_await NextFrame();
            }
        }
    } catch (const std::exception& e) {
        LogError("{}", e.what());
    }
    // Reset before the callback, which may start a new load whose state would otherwise be erased.
    // Without a handle, a Cancel inside the callback can't stop the sequence that is running it.
    self->m_LoadingPathType = PathType::unknown;
    self->m_CurrentCoroutine = {};
    if (texture) callback(texture);  // may destroy or reuse the loader
}

}  // namespace client
