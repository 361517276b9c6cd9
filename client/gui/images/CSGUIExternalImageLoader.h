// Shows an image file on a UI image. All components that show the same file share its texture, which is freed with the
// last of them.
//
//     loader.LoadTexture(PathType::localFiles, "frame@s-10-10-10-10.png");
//
// The file name may end in options: "@f-1" fills the image by method 1; "@s-" with four borders (left, bottom, right,
// top) makes it sliced.
#pragma once

#include "client/frame/config/GamePath.h"
#include "engine/tween/Tween.h"
#include "engine/ui/UIImage.h"

namespace client {

class CSGUIExternalImageLoader : public Component {
public:
    Ref<UIImage> image;
    Color loadFinishColor = Color::white;
    float loadFinishDuration = 0;
    PathType preloadPathType = PathType::streamingAsset;
    std::string preloadFilename;  // loaded by Awake
    bool loadFinishIsNativeSize = false;

    // Only the last request counts.
    void LoadTexture(PathType pathType, const std::string& filename);

    void Awake() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(CSGUIExternalImageLoader, (Component),
                         (image, loadFinishColor, loadFinishDuration, preloadPathType, preloadFilename,
                          loadFinishIsNativeSize, LoadTexture),
                         (), ())

private:
    struct CSGUIExternalImageLoaderRequest {
        bool IsDone = false;
        std::string filename;
        Strong<Texture> texture;  // null if loading has failed
        bool isDone() const { return IsDone; }
    };
    using Request = std::shared_ptr<CSGUIExternalImageLoaderRequest>;
    using Key = std::pair<PathType, std::string>;
    static inline std::map<Key, std::weak_ptr<CSGUIExternalImageLoaderRequest>> s_loadRequest;

    static Request RequestFor(const Key& key);
    static Sequence Fetch(Key key, Request request);
    static Sequence Wait(CSGUIExternalImageLoader* self, Request request);
    void ParseLoaded(const CSGUIExternalImageLoaderRequest& request);

    Request shown_;  // the request that is shown or still loading
    SequenceHandle wait_;
    Tween fade_;
    bool _hasAwaken = false;
};

}  // namespace client
