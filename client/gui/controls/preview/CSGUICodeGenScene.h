// A scene for trying out the tab bars of windows: selecting a tab shows its windows.
#pragma once

#include "client/gui/controls/preview/TabStyles.h"

namespace client {

class CSGUICodeGenTab : public Component {
public:
    Ref<SceneObject> targetGameObject;  // the window in which the tabs are created
    int tabDepthIndex = 0;              // nesting level; 0: not inside another tab
    int defaultSelectedIndex = 0;
    Strong<CSGUITabStyle> tabStyle;
    std::vector<CSGUICodeGenTabConfig> tabList;

    // Recreates the tabs and selects one; -1 selects the default tab.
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

// Mark parts and windows for which code is generated.
MARKER(CSGUICodeGenBriskBehaviour)
MARKER(CSGUIItemModule)
class CSGUICodeGenWindow : public Component {
public:
    Ref<SceneObject> targetGameObject;
    BOOST_DESCRIBE_CLASS(CSGUICodeGenWindow, (Component), (targetGameObject), (), ())
};

}  // namespace client
