// Loads one texture at a time, from a local folder or from the web.
//
//     WebTextureLoader portrait;
//     portrait.loadFallbackType = LoadFallbackType::loadFromWeb;
//     portrait.downloadURL = "https://content.example/portraits/";
//     portrait.LoadTexture(PathType::localFiles, "17.png", {this, &Badge::Show});
//
// Downloaded textures are stored in the local folder, from which they are loaded the next time. A new request cancels
// the current one. If a load fails, the error is logged and the callback isn't called.
#pragma once

#include "client/frame/config/GamePath.h"
#include "engine/core/Delegate.h"
#include "engine/core/Sequence.h"
#include "engine/render/Texture.h"

namespace client {

// What to do if a local file is missing: report an error, use the file of the same name that came with the program, or
// download it.
enum class LoadFallbackType { loadError = 0, loadFromStreamingAsset = 1, loadFromWeb = 2 };

class WebTextureLoader {
public:
    using Callback = Delegate<void(const Strong<Texture>& texture)>;

    bool dontScaleTextureWithQualitySettings = false;  // true: loads local files at full size
    LoadFallbackType loadFallbackType = LoadFallbackType::loadError;
    std::string downloadURL;  // the file's name is appended without a separator

    WebTextureLoader() = default;
    WebTextureLoader(const WebTextureLoader&) = delete;
    ~WebTextureLoader() { Cancel(); }

    // Loads a texture and passes it to the callback. Does nothing if this file is being loaded already.
    void LoadTexture(PathType pathType, const std::string& filename, Callback callback);
    void Cancel();
    bool isLoading() const { return m_LoadingPathType != PathType::unknown; }

private:
    static Sequence Load(WebTextureLoader* self, Callback callback);
    static Sequence LoadFile(std::string path, std::string address, bool fullSize, Strong<Texture>* texture);

    PathType m_LoadingPathType = PathType::unknown;
    std::string m_LoadingFileName;
    SequenceHandle m_CurrentCoroutine;
};

}  // namespace client
