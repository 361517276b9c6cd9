// Makes the writable folder ready: empties what an older program left there and copies the bundles that the game needs
// before it can patch itself.
//
// Whatever happens on the way, also a kill, the next start installs again: only the last write to the version file,
// which is one write, says that the install is complete. A bundle that can't be copied ends the install with a message.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/text/AnyText.h"

namespace client {

class FirstInstallScript : public Component {
public:
    // What start-up found: versions of the writable folder and of the program.
    static inline int sWritablePathVersion = 0, sAppVersion = 0;
    // Which engine the program wants (in the configuration), and for which one was installed (in the version file).
    static constexpr const char* engineVersionKey = "KilnEngine.version";

    // The install screen; every part of it may be missing.
    Ref<SceneObject> installCanvas;
    Ref<CanvasGroup> canvasGroup;  // fades out at the end
    Ref<Slider> progressValue;     // 0 to 1
    Ref<AnyText> progressTxt;

    float mockProgress = 0;  // 0 to 1
    bool isInstanlFinish = false;

    void Start() override;
    void Update() override { ShowProgress(); }
    // An error code is shown, and the state stays.
    void OnInstallFinish(const std::string& errorcode);

    BOOST_DESCRIBE_CLASS(FirstInstallScript, (Component), (installCanvas, canvasGroup, progressValue, progressTxt), (),
                         ())

private:
    Sequence StartInstall();
    Sequence PrepareWritablePath(int engineVersion);
    Sequence CopyBundle(std::string name);
    void ShowProgress();

    bool keepsRelease_ = false;  // one that is here whole plays on, with its own files
};

}  // namespace client
