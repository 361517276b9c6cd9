// The first code that runs. It sets up paths, persistent objects and configuration, and then decides: install, or load.
//
//     [this scene]  MainEntry, ApplicationStateController
//       -> "FirstInstall"  when what stands in the writable folder is missing or older than the program
//       -> "Loading"       else, and after the install
//
// The game's own part is `IGameApplication`.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

class MainEntryState : public Component {
public:
    std::string CSTRING_CNTextAsset;  // the texts that are needed before any bundle is open, as JSON
    bool isInit = false;              // true: this scene starts nothing

    Sequence Initialize();

    // Lines that whoever looks at a faulty device should see first.
    static void AddCriticalInfo(const std::string& message);
    static const std::vector<std::string>& criticalInfo() { return s_CriticalInfo; }
    // Shows them, when there are new ones, in the object's text.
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
