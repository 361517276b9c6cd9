// The second half of the scene "Loading": loads the bundles, shaders, assets and tables that the game needs before the
// login. Shows the progress, notifies all listeners at the end, and removes its scene object.
#pragma once

#include "client/Common.h"
#include "client/render/shader/ShaderManager.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Variant.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/text/AnyText.h"

namespace client {

enum class LoadingStage {
    eNone = 0,
    eInitModelAndControls = 1,
    eInitAssetBundles = 2,
    eLoadingConfigs = 3,
    eFinish = 4
};
BOOST_DESCRIBE_ENUM(LoadingStage, eNone, eInitModelAndControls, eInitAssetBundles, eLoadingConfigs, eFinish)

class LoadingScript : public Component {
public:
    Ref<SceneObject> m_AssetBundleInitializer;  // the loading screen, which is destroyed soon after this component
    Ref<Slider> m_LoadingProgress;              // 0 to 1; if it is null, no progress is shown
    Ref<AnyText> m_LoadingText, m_ProgressValueText;

    bool isProgressAnimation = true;  // the bar advances by one percent per fixed step instead of jumping

    void Start() override;
    void FixedUpdate() override;
    void OnDisable() override { UnsubscribeEvent(); }
    void OnDestroy() override;

    void OnLoadingProgress(int index, int maxi, const std::string& message);
    void PreloadScene();

    BOOST_DESCRIBE_CLASS(LoadingScript, (Component),
                         (m_AssetBundleInitializer, m_LoadingProgress, m_LoadingText, m_ProgressValueText,
                          PreloadScene),
                         (), ())

private:
    void DoStart();
    Sequence DoLoading();
    Sequence InitializeAssetBundle();
    static void ReadTables();
    void OnUILoadingProgress(const Variant::List& args);
    void OnAssetBundleInitLoadingProgress(const Variant::List& args);
    void SubscribeEvent();
    void UnsubscribeEvent();
    void ShowBar(float value, const std::string& percent);

    bool IsRegEvent = false;
    int progressValue = 0, mProgressValue = 0;  // in percent: the target, and the value that the bar currently shows
    ShaderLoadRequest shadereq;
};

}  // namespace client
