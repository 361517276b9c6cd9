#include "client/gui/images/CSGUIRawImageLoader.h"

#include "client/assets/loaders/TextureUtils.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/assets/patch/WWWLoader.h"
#include "client/files/FileNameTranslator.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/text/Format.h"
#include "engine/ui/InterfaceTweens.h"

namespace client {

void CSGUIRawImageLoader::Awake() {
    _hasAwaken = true;
    if (!rawImage) rawImage = GetComponent<RawImage>();
    if (!preloadFilename.empty()) Load(preloadPathType, preloadFilename, m_DownloadVersion, m_DownloadURL);
}

// Loads the template's picture again if OnDisable has unloaded it. A picture that was set by LoadTexture isn't loaded
// again: the caller has to request it anew.
void CSGUIRawImageLoader::OnEnable() {
    if (std::exchange(isPutAway_, false) && !preloadFilename.empty())
        Load(preloadPathType, preloadFilename, m_DownloadVersion, m_DownloadURL);
}
void CSGUIRawImageLoader::OnDisable() {
    if (!unloadWhenDisable) return;
    LetGo();
    isPutAway_ = !isAskedFor_;
}

void CSGUIRawImageLoader::LoadTexture(PathType pathType, const std::string& filename, const std::string& url,
                                      int version, int8_t downloadPriority) {
    isAskedFor_ = true;
    isPutAway_ = false;
    m_DownloadPriority = eABLoadPriority(downloadPriority);
    if (_hasAwaken) return Load(pathType, filename, version, url);
    preloadPathType = pathType;
    preloadFilename = filename;
    m_DownloadVersion = version;
    m_DownloadURL = url;
}

void CSGUIRawImageLoader::Unload() {
    isAskedFor_ = true;
    isPutAway_ = false;
    if (!_hasAwaken) preloadFilename.clear();
    LetGo();
}

void CSGUIRawImageLoader::LetGo() {
    std::exchange(load_, {}).Stop();
    fade_.Kill();
    if (!rawImage) return;
    if (loadFinishDuration > 0) rawImage->SetColor(loadStartColor);
    rawImage->SetTexture(nullptr);
}

void CSGUIRawImageLoader::Load(PathType pathType, const std::string& filename, int version, const std::string& url) {
    if (!rawImage) return;
    std::exchange(load_, {}).Stop();
    rawImage->SetEnabled(true);
    if (loadFinishDuration > 0) rawImage->SetColor(loadStartColor);
    SequenceHandle load = RunSequence(Load(this, pathType, filename, version, url));
    if (!load.isDone()) load_ = load;
}

std::optional<std::string> CSGUIRawImageLoader::TextureExists(const std::string& texturePath) const {
    return fs::is_regular_file(texturePath) ? std::optional(texturePath) : std::nullopt;
}

// ---- loading

// Loads an image file and shows it. `self` stops this sequence before it is destroyed and before it makes another
// request.
Sequence CSGUIRawImageLoader::Load(CSGUIRawImageLoader* self, PathType pathType, std::string filename, int version,
                                   std::string url) {
    Strong<Texture> texture;
    try {
        std::string path, address;
        if (pathType == PathType::localFiles || pathType == PathType::localFilesBundlePath) {
            const std::string& folder =
                pathType == PathType::localFiles ? GamePath::writablePath : GamePath::writableAssetBundlePath;
            path = self->TextureExists(JoinInside(folder, filename).string()).value_or("");
            if (path.empty() && !self->loadFromStreamingAssetWhenNotFound)
                throw FileNotFound(FormatText("CSGUIRawImageLoader.error:{0} url:{1}", pathType, filename));
        }
        if (pathType == PathType::absoluteURL)
            address = filename;
        else if (pathType == PathType::downloadOrCache)
            co_await Download(self, filename, version, url, &path);
        else if (path.empty() && pathType <= PathType::localFilesBundlePath)
            address = JoinPath(GamePath::streamingAssetsUrl,
                               FileNameTranslator::Translate(JoinInside("", filename).string()));
        if (!address.empty()) co_await TextureUtils::Fetch(address, &texture);
        const bool fullSize = self->dontMasterTextureLimitWithQualitySettings;
        if (!path.empty() && pathType == PathType::downloadOrCache)
            co_await TextureUtils::LoadDownloaded(path, url, fullSize, &texture);
        else if (!path.empty())
            texture = TextureUtils::LoadFile(path, fullSize);
    } catch (const std::exception& e) {
        LogError("{}", e.what());
    }
    self->load_ = {};
    if (texture) self->Show(texture);
}

// Downloads the file unless the local copy already has this version.
Sequence CSGUIRawImageLoader::Download(CSGUIRawImageLoader* self, std::string filename, int version, std::string url,
                                       std::string* path) {
    if (url.empty()) throw BadArgument("downloadOrCache url == null");
    if (version == 0) throw BadArgument("downloadOrCache version == 0");
    const std::string file = WritableBundlePath(filename);
    const UpdateManager* updates = UpdateManager::Instance();
    if (updates) updates->RefuseOwnFile(file);
    const bool isHere = updates && updates->GetLocalFileVersion(filename) == version && fs::is_regular_file(file);
    if (!isHere) {
        if (!WWWLoader::Instance())
            throw InvalidOperation(fmt::format("{} can't be downloaded yet: there is no WWWLoader", filename));
        const auto request = WWWLoader::Instance()->StartDownloadAssetbundle(
            AssetBundleInfo::Create(filename, version, version, url), self->m_DownloadPriority, false);
        co_await request;
    }
    if (fs::is_regular_file(file)) *path = file;
}

void CSGUIRawImageLoader::Show(const Strong<Texture>& texture) {
    if (!rawImage) return;
    rawImage->SetTexture(texture.get());
    if (loadFinishIsNativeSize) rawImage->SetNativeSize();
    if (loadFinishDuration <= 0) return;
    fade_.Kill();
    fade_ = InterfaceTweens::Colorize(*rawImage, loadFinishColor, loadFinishDuration);
}

// ---- backgrounds

void CSGUIUISkinLoader::LoadImgFromLua(const std::string& imgName) {
    LoadTexture(m_CurrentPathType, m_SubPath.empty() ? imgName : JoinPath(m_SubPath, imgName), "", 0, 1);
}

std::optional<std::string> CSGUIUISkinLoader::TextureExists(const std::string& texturePath) const {
    for (const char* ending : {"", ".png", ".jpg"})
        if (auto found = CSGUIRawImageLoader::TextureExists(texturePath + ending)) return found;
    return std::nullopt;
}

}  // namespace client
