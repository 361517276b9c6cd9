// What happens when nobody touches the screen for hours: `SavePowerModeSet` dims the screen and covers it with a mask,
// which swallows the touch that ends the dimming; `ScreenSaverModeSet` sends an event to the Lua scripts, which may
// show a screen saver. Every touch restarts both countdowns.
#pragma once

#include "client/Common.h"
#include "engine/ui/controls/Button.h"

namespace client {

class SavePowerModeSet : public Component {
public:
    static constexpr int myTime = 12 * 3600;  // seconds without a touch until the screen is dimmed
    int coolTime = myTime;
    static inline int mySetValue = 0;  // 0: the power-saving mode is switched off
    static inline bool isSaveMode = false;
    static inline float currentBrightness = 0;
    Ref<Button> maskImg;

    static void SetModeSetValue(int value) { mySetValue = value; }
    static void SetApplicationResolution(float scale);
    static void RestoreResolution();
    void ControlFps(int needFps);
    void ClosScreenSleep();
    void CanTouch() { ShowMask(false); }
    void EnterSaveMode();
    void ExitSaveMode();
    void AppStateChangeAndRecover();
    void CoolTimeStart();

    void Start() override;
    void Update() override;
    void OnApplicationPause(bool paused) override;
    void OnApplicationFocus(bool focused) override;
    void OnApplicationQuit() override { AppStateChangeAndRecover(); }
    BOOST_DESCRIBE_CLASS(SavePowerModeSet, (Component),
                         (maskImg, SetModeSetValue, SetApplicationResolution, RestoreResolution, ControlFps,
                          ClosScreenSleep, CanTouch, EnterSaveMode, ExitSaveMode, AppStateChangeAndRecover,
                          CoolTimeStart),
                         (), ())

private:
    void ShowMask(bool show);
    static inline bool dimmed_ = false;
};

class ScreenSaverModeSet : public Component {
public:
    // seconds without a touch until EVT_ENTER_SCREEN_SAVER is sent, and the seconds that remain
    int myTime = 15 * 3600, coolTime = 0;
    static inline int mySetValue = 0;  // 0: no event is sent to the scripts

    static void SetModeSetValue(int value) { mySetValue = value; }
    void Refresh();
    void EnterScreenSaverMode();
    void CoolTimeStart();

    void Start() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(ScreenSaverModeSet, (Component),
                         (myTime, SetModeSetValue, Refresh, EnterScreenSaverMode, CoolTimeStart), (), ())
};

}  // namespace client
