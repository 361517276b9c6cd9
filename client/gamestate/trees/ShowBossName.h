// A window with a boss's name, for a while. Its children: 0 a picture of the name, 1 the name, 2 his title; its
// animator closes it with "nStateID" 1.
#pragma once

#include "client/assets/loaders/AssetRefLoader.h"
#include "client/gui/windows/IUIManager.h"
#include "engine/behaviour/BehaviourTree.h"

namespace client {

class ShowBossName : public Task {
public:
    std::string mWindowABName;              // the window's bundle
    float mDelayShow = 0, mDelayClose = 0;  // seconds from the beginning
    TreeValue mCreatureGO;                  // whose name
    std::string mPackAbName, mSpriteName;   // a picture in place of the name
    std::string mBossType;                  // a text's key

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
    bool isShown_ = false;  // it was; somebody may have closed it since
    TaskStatus mStatus = TaskStatus::Inactive;
};

}  // namespace client
