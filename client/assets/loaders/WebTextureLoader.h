// One picture at a time, from a folder of the client's or from the web.
//
//     WebTextureLoader portrait;
//     portrait.loadFallbackType = LoadFallbackType::loadFromWeb;
//     portrait.downloadURL = "https://content.example/portraits/";
//     portrait.LoadTexture(PathType::localFiles, "17.png", {this, &Badge::Show});
//
// What came from the web is kept in the folder for the next time. A new request ends the running one; the callback
// isn't called for a failure, which is logged.
#pragma once

#include "client/frame/config/GamePath.h"
#include "engine/core/Delegate.h"
#include "engine/core/Sequence.h"
#include "engine/render/Texture.h"

namespace client {

// What a missing local file leads to: an error, the file of the same name that came with the program, or a download.
enum class LoadFallbackType { loadError = 0, loadFromStreamingAsset = 1, loadFromWeb = 2 };

class WebTextureLoader {
public:
    using Callback = Delegate<void(const Strong<Texture>& texture)>;

    bool dontScaleTextureWithQualitySettings = false;  // for local files
    LoadFallbackType loadFallbackType = LoadFallbackType::loadError;
    std::string downloadURL;  // the file's name follows directly

    WebTextureLoader() = default;
    WebTextureLoader(const WebTextureLoader&) = delete;
    ~WebTextureLoader() { Cancel(); }

    // What is being loaded already goes on.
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
