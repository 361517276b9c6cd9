// Shows a window with a boss's name for a while. The window's children: 0 a picture of the name, 1 the name, 2 the
// boss's title. To close it, "nStateID" of its animator is set to 1.
#pragma once

#include "client/assets/loaders/AssetRefLoader.h"
#include "client/gui/windows/IUIManager.h"
#include "engine/behaviour/BehaviourTree.h"

namespace client {

class ShowBossName : public Task {
public:
    std::string mWindowABName;              // the window's bundle
    float mDelayShow = 0, mDelayClose = 0;  // seconds from the start of the task
    TreeValue mCreatureGO;                  // the boss
    std::string mPackAbName, mSpriteName;   // a picture shown in place of the name
    std::string mBossType;                  // localization key of the title

    void Begin() override;
    TaskStatus Tick() override;
    void TreeEnd() override;

    BOOST_DESCRIBE_CLASS(ShowBossName, (Task),
                         (mWindowABName, mDelayShow, mDelayClose, mCreatureGO, mPackAbName, mSpriteName, mBossType), (),
                         ())

private:
    void OnLoaded(Template* window);
    void Show();
    void FillName(IUIWindow& window);
    std::string Name() const;

    AssetRefLoaderGeneric<Template> m_Loader;
    AssetRefLoaderGeneric<Sprite> picture_;
    Ref<Template> mWindowPrefab;
    Ref<SceneObject> mWindow;
    float mTime = 0;
    bool isShown_ = false;  // the window was shown; it may have been closed since
    TaskStatus mStatus = TaskStatus::Inactive;
};

}  // namespace client
