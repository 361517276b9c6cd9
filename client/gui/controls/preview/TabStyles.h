// Settings for the tab bars of windows, made by designers. Here, only the scene for trying out tab bars uses them.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/Sprite.h"

namespace client {

class CSGUIIconStyle : public Asset {
public:
    Strong<Sprite> icon;
    std::string id, attrID, jumpTo;
    CSGUIIconStyle& self() { return *this; }
    BOOST_DESCRIBE_CLASS(CSGUIIconStyle, (Asset), (icon, id, attrID, jumpTo), (), ())
};

class CSGUICurrencyBarStyle : public Asset {
public:
    std::string desc;
    std::vector<Strong<CSGUIIconStyle>> moneryInfo;
    CSGUICurrencyBarStyle& self() { return *this; }
    BOOST_DESCRIBE_CLASS(CSGUICurrencyBarStyle, (Asset), (desc, moneryInfo), (), ())
};

class CSGUITabStyle : public Asset {
public:
    Strong<Sprite> icon, backgroundIcon;
    BOOST_DESCRIBE_CLASS(CSGUITabStyle, (Asset), (icon, backgroundIcon), (), ())
};

enum class TabOperationCode { None = 0, ShowWindow = 1, SetTitleBar = 2 };
BOOST_DESCRIBE_ENUM(TabOperationCode, None, ShowWindow, SetTitleBar)

// What happens when a tab is selected.
struct TabOperation {
    TabOperationCode opCode = TabOperationCode::None;
    Ref<SceneObject> m_WindowObject;
    std::string showWindowName;
    Strong<Sprite> titleIcon;
    Strong<CSGUICurrencyBarStyle> titleBarConfig;

    bool IsShowWindowOp() const { return opCode == TabOperationCode::ShowWindow; }
    bool IsShowSetTitleOp() const { return opCode == TabOperationCode::SetTitleBar; }
    void SetWindowObject(SceneObject* window) {
        m_WindowObject = window;
        if (window) showWindowName = window->name();
    }
    BOOST_DESCRIBE_CLASS(TabOperation, (), (opCode, m_WindowObject, showWindowName, titleIcon, titleBarConfig), (), ())
};

struct CSGUICodeGenTabConfig {
    std::string label;
    std::vector<TabOperation> tabOperations;
};
BOOST_DESCRIBE_STRUCT(CSGUICodeGenTabConfig, (), (label, tabOperations))

}  // namespace client
