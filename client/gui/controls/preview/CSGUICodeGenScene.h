// A scene in which the tab bars of windows can be tried: each tab shows its windows.
#pragma once

#include "client/gui/controls/preview/TabStyles.h"

namespace client {

class CSGUICodeGenTab : public Component {
public:
    Ref<SceneObject> targetGameObject;  // the window
    int tabDepthIndex = 0;              // 0: not inside another tab
    int defaultSelectedIndex = 0;
    Strong<CSGUITabStyle> tabStyle;
    std::vector<CSGUICodeGenTabConfig> tabList;

    // Makes the tabs anew and chooses one; -1: the default one.
    void PreviewSelect(int selectIndex);
    static void PreviewExecute(const CSGUICodeGenTabConfig& tab, bool flag);

    BOOST_DESCRIBE_CLASS(CSGUICodeGenTab, (Component),
                         (targetGameObject, tabDepthIndex, defaultSelectedIndex, tabStyle, tabList, PreviewSelect), (),
                         ())

private:
    SceneObject* MakeTab(const SceneObject& original, size_t number);
    std::vector<Ref<SceneObject>> made_;
};

class CSGUICodeGenScene : public Component {
public:
    std::vector<Ref<CSGUICodeGenTab>> tabs;

    void SetupPreviewScene();

    void Awake() override { SetupPreviewScene(); }
    void OnEnable() override { SetupPreviewScene(); }
    void OnDisable() override { m_HasSetupScene = false; }
    BOOST_DESCRIBE_CLASS(CSGUICodeGenScene, (Component), (tabs, SetupPreviewScene), (), ())

private:
    bool m_HasSetupScene = false;
};

// Marks parts and windows whose code is to be made.
MARKER(CSGUICodeGenBriskBehaviour)
MARKER(CSGUIItemModule)
class CSGUICodeGenWindow : public Component {
public:
    Ref<SceneObject> targetGameObject;
    BOOST_DESCRIBE_CLASS(CSGUICodeGenWindow, (Component), (targetGameObject), (), ())
};

}  // namespace client
