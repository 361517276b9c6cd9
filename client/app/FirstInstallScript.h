// Prepares the writable folder: removes what an older program left there, and copies the bundles that the game needs
// before it can patch itself.
//
// If the install is interrupted at any point, even by a kill, the next start installs again: only the last write to the
// version file, which is atomic, marks the install as complete. A bundle that the program doesn't contain is logged and
// skipped. If a bundle can't be written, the install ends with an error message.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/text/AnyText.h"

namespace client {

class FirstInstallScript : public Component {
public:
    // The versions that start-up found in the writable folder and in the program.
    static inline int sWritablePathVersion = 0, sAppVersion = 0;
    // Key of the engine version: in the configuration it is the version that the program requires, in the version file
    // the version for which the installed files were made.
    static constexpr const char* engineVersionKey = "KilnEngine.version";

    // The install screen. Each element may be missing.
    Ref<SceneObject> installCanvas;
    Ref<CanvasGroup> canvasGroup;  // fades out at the end
    Ref<Slider> progressValue;     // 0 to 1
    Ref<AnyText> progressTxt;

    float mockProgress = 0;  // simulated progress, 0 to 1
    bool isInstanlFinish = false;

    void Start() override;
    void Update() override { ShowProgress(); }
    // Without an error code, marks the install as complete and starts the scene "Loading". Otherwise only shows the
    // error.
    void OnInstallFinish(const std::string& errorcode);

    BOOST_DESCRIBE_CLASS(FirstInstallScript, (Component), (installCanvas, canvasGroup, progressValue, progressTxt), (),
                         ())

private:
    Sequence StartInstall();
    Sequence PrepareWritablePath(int engineVersion);
    Sequence CopyBundle(std::string name);
    void ShowProgress();

    bool keepsRelease_ = false;  // a complete installed release stays in use, with its own files
};

}  // namespace client
