// Shows an image file on a raw image. The file comes from the writable folder, from the program's own files or from the
// web, or is downloaded once per version.
//
//     loader.LoadTexture(PathType::localFiles, "portraits/17.png", "", 0, 1);
//
// The component owns the texture. Only the last request counts. With `unloadWhenDisable`, it keeps no texture while it
// is inactive.
#pragma once

#include "client/assets/patch/PriorityData.h"
#include "client/frame/config/GamePath.h"
#include "engine/tween/Tween.h"
#include "engine/ui/UIImage.h"

namespace client {

class CSGUIRawImageLoader : public Component {
public:
    Ref<RawImage> rawImage;
    Color loadStartColor{0, 0, 0, 0}, loadFinishColor = Color::white;
    // Seconds in which a loaded picture fades from loadStartColor to loadFinishColor. 0: neither colour is used.
    float loadFinishDuration = 0;
    PathType preloadPathType = PathType::streamingAsset;
    std::string preloadFilename;  // loaded by Awake
    bool loadFinishIsNativeSize = false;
    bool loadFromStreamingAssetWhenNotFound = false;
    bool unloadWhenDisable = true;
    eABLoadPriority m_DownloadPriority = eABLoadPriority::eNormal;
    int m_DownloadVersion = 0;
    std::string m_DownloadURL;
    bool dontMasterTextureLimitWithQualitySettings = false;  // full size, whatever the quality settings

    void LoadTexture(PathType pathType, const std::string& filename, const std::string& url, int version,
                     int8_t downloadPriority);
    void Unload();
    void SetLoadFromStreamingAssetWhenNotFound(bool yes) { loadFromStreamingAssetWhenNotFound = yes; }

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override { LetGo(); }

    BOOST_DESCRIBE_CLASS(CSGUIRawImageLoader, (Component),
                         (rawImage, loadStartColor, loadFinishColor, loadFinishDuration, preloadPathType,
                          preloadFilename, loadFinishIsNativeSize, loadFromStreamingAssetWhenNotFound,
                          unloadWhenDisable, m_DownloadPriority, m_DownloadVersion, m_DownloadURL,
                          dontMasterTextureLimitWithQualitySettings, LoadTexture, Unload,
                          SetLoadFromStreamingAssetWhenNotFound),
                         (), ())

protected:
    // Returns the path of the file, or nothing if it doesn't exist.
    virtual std::optional<std::string> TextureExists(const std::string& texturePath) const;

private:
    void Load(PathType pathType, const std::string& filename, int version, const std::string& url);
    static Sequence Load(CSGUIRawImageLoader* self, PathType pathType, std::string filename, int version,
                         std::string url);
    static Sequence Download(CSGUIRawImageLoader* self, std::string filename, int version, std::string url,
                             std::string* path);
    void Show(const Strong<Texture>& texture);
    void LetGo();

    SequenceHandle load_;
    Tween fade_;
    bool _hasAwaken = false, isAskedFor_ = false;  // isAskedFor_: LoadTexture or Unload has been called
    bool isPutAway_ = false;                       // OnDisable has unloaded the template's picture
};

// Shows a picture that the player has chosen as a background.
class CSGUIUISkinLoader : public CSGUIRawImageLoader {
public:
    PathType m_CurrentPathType = PathType::localFiles;
    std::string m_SubPath = "skin";

    void SetType(PathType t) { m_CurrentPathType = t; }
    void SetType(PathType t, const std::string& subPath) {
        m_CurrentPathType = t;
        m_SubPath = subPath;
    }
    // Loads the file `imgName` from the folder `m_SubPath`. If it doesn't exist, tries the name with ".png", then with
    // ".jpg".
    void LoadImgFromLua(const std::string& imgName);

    BOOST_DESCRIBE_CLASS(CSGUIUISkinLoader, (CSGUIRawImageLoader),
                         (m_CurrentPathType, m_SubPath, (void(PathType))SetType,
                          (void(PathType, const std::string&))SetType, LoadImgFromLua),
                         (), ())

protected:
    std::optional<std::string> TextureExists(const std::string& texturePath) const override;
};

}  // namespace client
