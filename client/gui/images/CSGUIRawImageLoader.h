// Shows a picture file on a raw image: from the writable folder, from what came with the program, from the web, or
// downloaded once for each version.
//
//     loader.LoadTexture(PathType::localFiles, "portraits/17.png", "", 0, 1);
//
// It owns the picture. Of several wishes the last counts; while it is off it shows and keeps nothing.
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
    float loadFinishDuration = 0;  // seconds from one to the other; 0: colours are left alone
    PathType preloadPathType = PathType::streamingAsset;
    std::string preloadFilename;  // shown when it wakes
    bool loadFinishIsNativeSize = false;
    bool loadFromStreamingAssetWhenNotFound = false;
    bool unloadWhenDisable = true;
    eABLoadPriority m_DownloadPriority = eABLoadPriority::eNormal;
    int m_DownloadVersion = 0;
    std::string m_DownloadURL;
    bool dontMasterTextureLimitWithQualitySettings = false;  // in full size whatever the settings say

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
    // Where the file really is; none when there is no such file.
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
    bool _hasAwaken = false, isAskedFor_ = false;  // the second: by somebody, another picture or none
    bool isPutAway_ = false;                       // since it went off
};

// Pictures that players choose for their screens, by name alone.
class CSGUIUISkinLoader : public CSGUIRawImageLoader {
public:
    PathType m_CurrentPathType = PathType::localFiles;
    std::string m_SubPath = "skin";

    void SetType(PathType t) { m_CurrentPathType = t; }
    void SetType(PathType t, const std::string& subPath) {
        m_CurrentPathType = t;
        m_SubPath = subPath;
    }
    // Without its ending it is looked for as a PNG, then as a JPEG.
    void LoadImgFromLua(const std::string& imgName);

    BOOST_DESCRIBE_CLASS(CSGUIUISkinLoader, (CSGUIRawImageLoader),
                         (m_CurrentPathType, m_SubPath, (void(PathType))SetType,
                          (void(PathType, const std::string&))SetType, LoadImgFromLua),
                         (), ())

protected:
    std::optional<std::string> TextureExists(const std::string& texturePath) const override;
};

}  // namespace client
