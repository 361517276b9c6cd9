// Shows a picture file on an image. All that show the same file share its picture, and it goes with the last of them.
//
//     loader.LoadTexture(PathType::localFiles, "frame@s-10-10-10-10.png");
//
// The name may end in options: "@f-1" fills it by method 1, "@s-" and four borders (left, bottom, right, top) slice it.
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
    std::string preloadFilename;  // shown when it wakes
    bool loadFinishIsNativeSize = false;

    // Of several wishes the last counts.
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
        Strong<Texture> texture;  // none when it failed
        bool isDone() const { return IsDone; }
    };
    using Request = std::shared_ptr<CSGUIExternalImageLoaderRequest>;
    using Key = std::pair<PathType, std::string>;
    static inline std::map<Key, std::weak_ptr<CSGUIExternalImageLoaderRequest>> s_loadRequest;

    static Request RequestFor(const Key& key);
    static Sequence Fetch(Key key, Request request);
    static Sequence Wait(CSGUIExternalImageLoader* self, Request request);
    void ParseLoaded(const CSGUIExternalImageLoaderRequest& request);

    Request shown_;  // or on its way
    SequenceHandle wait_;
    Tween fade_;
    bool _hasAwaken = false;
};

}  // namespace client
