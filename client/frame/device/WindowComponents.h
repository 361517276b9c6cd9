// Components that set up the window of the desktop build.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/core/Variant.h"

namespace client {

class PCSetWindowPositionCenter : public Component {
public:
    void Awake() override;
    BOOST_DESCRIBE_CLASS(PCSetWindowPositionCenter, (Component), (), (), ())
};

class PCWindowsTitleNameCompoment : public Component {
public:
    std::string titileName;
    void Start() override;
    BOOST_DESCRIBE_CLASS(PCWindowsTitleNameCompoment, (Component), (titileName), (), ())
};

class MinimumWindowSize {
public:
    // Sets the minimum size of the window. Throws BadArgument for values below 0.
    static void Set(int minWidth, int minHeight);
    static void Reset();
    static bool enabled() { return s_Enabled; }

private:
    static inline bool s_Enabled = false;
};

class PCWindowsSizeCompoment : public Component {
public:
    int minHeight = 0, minWidth = 0;
    void OnDestroy() override;
    BOOST_DESCRIBE_CLASS(PCWindowsSizeCompoment, (Component), (minHeight, minWidth), (), ())

private:
    void Handler(const Variant::List&) {}
};

// These components only hold settings of the desktop interface.
class PCWindowRefreshRatio : public Component {
public:
    struct Model {
        std::string platfromName;
        int sec = 0;
    };
    BOOST_DESCRIBE_CLASS(PCWindowRefreshRatio, (Component), (), (), ())
};
class PCZuJianManager : public Component {
public:
    Ref<Object> PCPreInstance;
    BOOST_DESCRIBE_CLASS(PCZuJianManager, (Component), (PCPreInstance), (), ())
};
class PCEnterSend : public Component {
public:
    std::string LuaFunction;
    std::vector<int> KeyCodes;
    BOOST_DESCRIBE_CLASS(PCEnterSend, (Component), (LuaFunction, KeyCodes), (), ())
};
MARKER(CheckSystemInfo)
MARKER(PCCloseWindows)
MARKER(PCKeyBoard_MouseClick)

}  // namespace client
