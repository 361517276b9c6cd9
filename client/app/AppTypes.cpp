#include "client/app/AppTypes.h"

#include "client/frame/config/AppDataModel.h"

#include "client/app/FirstInstallScript.h"
#include "client/app/LoadingScript.h"
#include "client/app/MainEntry.h"
#include "client/app/MapLoadingScreen.h"
#include "client/app/StartTrouble.h"
#include "client/app/UpdateScript.h"
#include "client/common/components/AppComponents.h"
#include "client/common/components/Preload.h"
#include "client/frame/ApplicationStateController.h"
#include "client/frame/JobSystemScheduler.h"
#include "client/frame/Looper.h"
#include "client/frame/device/AndroidSDKProxy.h"
#include "client/frame/device/DeviceComponent.h"
#include "client/frame/device/IOSSDKHelper.h"
#include "client/frame/device/PCSDKProxy.h"
#include "client/frame/device/PhoneNativeHelper.h"
#include "client/frame/device/ScreenShotHelper.h"
#include "client/frame/device/WindowComponents.h"
#include "client/frame/log/GameLogger.h"
#include "client/frame/log/WebRequestLogger.h"
#include "client/frame/time/BriskWithCallback.h"
#include "client/frame/time/TimerComponent.h"
#include "client/frame/time/TimerManager.h"
#include "client/gamestate/input/PCKeyBoard_Set.h"
#include "engine/lua/ScriptClass.h"

namespace client {

void RegisterAppTypes() {
    Register<AppDataModel>("ConfigData.AppDataModel")
        .Defaults("AppConfig_GetBool", false)
        .Defaults("AppConfig_GetInt", 0)
        .Defaults("AppConfig_GetFloat", 0.0f)
        .Defaults("AppConfig_GetString", nullptr)
        .Defaults("GetVersionJsonByKey", 0);
    Register<ActiveIfAppConfig>("ActiveIfAppConfig");
    Register<AndroidSDKProxy>("AndroidSDKProxy");
    Register<ApplicationDefaults>("ApplicationDefaults");
    Register<ApplicationStateController>("ApplicationStateController");
    Register<BriskWithCallback>("BriskWithCallback");
    Register<CheckSystemInfo>("CheckSystemInfo");
    Register<DeviceComponent>("DeviceComponent");
    Register<EnableGameObjectByApiLevel>("EnableGameObjectByApiLevel");
    Register<FirstInstallScript>("FirstInstallScript");
    Register<HideCustomSplash>("HideCustomSplash");
    Register<IOSObserver>("IOSObserver");
    Register<IOSSDKHelper>("IOSSDKHelper");
    Register<IPhoneNative>("IPhoneNative");
    Register<JobSystemSchedulerLateUpdate>("JobSystemSchedulerLateUpdate");
    Register<JobSystemSchedulerUpdate>("JobSystemSchedulerUpdate");
    Register<LoadingScript>("LoadingScript");
    Register<LoggerBriskBehaviour>("LoggerBriskBehaviour");
    Register<Looper>("Looper");
    Register<MainEntry>("MainEntry");
    Register<MapLoadingScreen>("MapLoadingScreen");
    Register<PCCloseWindows>("PCCloseWindows");
    Register<PCEnterSend>("PCEnterSend");
    Register<PCKeyBoard_MouseClick>("PCKeyBoard_MouseClick");
    Register<PCKeyBoard_PCZuJian>("PCKeyBoard_PCZuJian");
    Register<PCKeyBoard_Set>("PCKeyBoard_Set");
    Register<PCKeyBoard_Set_Child>("PCKeyBoard_Set_Child");
    Register<PCKeyMapName>("PCKeyMapName");
    Register<PCSDKProxy>("PCSDKProxy");
    Register<PCSetWindowPositionCenter>("PCSetWindowPositionCenter");
    Register<PCWindowRefreshRatio>("PCWindowRefreshRatio");
    Register<PCWindowsSizeCompoment>("PCWindowsSizeCompoment");
    Register<PCWindowsTitleNameCompoment>("PCWindowsTitleNameCompoment");
    Register<PCZuJianManager>("PCZuJianManager");
    Register<PhoneNativeHelperManager>("PhoneNativeHelperManager");
    Register<Preload>("Preload");
    Register<ScreenShotHelper>("ScreenShotHelper");
    Register<StartTrouble>("StartTrouble");
    Register<TimerComponent>("TimerComponent");
    Register<TimerManager>("TimerManager");
    Register<UpdateScript>("UpdateScript");
    Register<WebRequestLogger>("WebRequestLogger");
}

void BindAppClasses() {
    BindClass<AndroidSDKProxy>();
    BindClass<IOSSDKHelper>();
    BindClass<IPhoneNative>();
    BindClass<PCKeyBoard_Set>();
    BindClass<PCSDKProxy>();
    BindClass<PhoneNativeHelperManager>();
    BindClass<ScreenShotHelper>();
}

}  // namespace client
