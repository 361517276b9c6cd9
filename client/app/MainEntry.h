// The entry point of the client. It sets up paths, persistent objects and the configuration, and then decides between
// installing and loading.
//
//     [this scene]  MainEntry, ApplicationStateController
//       -> "FirstInstall"  if the writable folder is empty or older than the program
//       -> "Loading"       otherwise, and after the install
//
// The game-specific part is `IGameApplication`.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

class MainEntryState : public Component {
public:
    std::string CSTRING_CNTextAsset;  // the texts that are needed before any bundle is open, as JSON
    bool isInit = false;              // true: `Initialize` does nothing, so the client doesn't start

    Sequence Initialize();

    // Logs a message and also displays it on the screen, for example that an unusual development setting is active.
    static void AddCriticalInfo(const std::string& message);
    static const std::vector<std::string>& criticalInfo() { return s_CriticalInfo; }
    // Shows the messages of AddCriticalInfo in the object's text, if there are new ones.
    static void RefreshBRInfoLabel(SceneObject& targetText);

    BOOST_DESCRIBE_CLASS(MainEntryState, (Component), (CSTRING_CNTextAsset, isInit), (), ())

protected:
    static void KeepRunning();

private:
    static void InitializeGlobals();
    static void CreatePersistentRoots();
    static void OnAppConfigLoaded();
    static bool IsNormalStart(int AppVersion, int WritablePathVersion);

    static inline std::vector<std::string> s_CriticalInfo;
    static inline bool s_CriticalInfoDirty = false;
};

class MainEntry : public MainEntryState {
public:
    void Start() override;
    BOOST_DESCRIBE_CLASS(MainEntry, (MainEntryState), (), (), ())
};

}  // namespace client
