#include "client/app/AppTypes.h"

#include "client/app/AppDataModel.h"

#include "client/app/AndroidSDKProxy.h"
#include "client/app/AppComponents.h"
#include "client/app/ApplicationStateController.h"
#include "client/app/BriskWithCallback.h"
#include "client/app/DeviceComponent.h"
#include "client/app/FirstInstallScript.h"
#include "client/app/GameLogger.h"
#include "client/app/IOSSDKHelper.h"
#include "client/app/JobSystemScheduler.h"
#include "client/app/LoadingScript.h"
#include "client/app/Looper.h"
#include "client/app/MainEntry.h"
#include "client/app/PCKeyBoard_Set.h"
#include "client/app/PCSDKProxy.h"
#include "client/app/PhoneNativeHelper.h"
#include "client/app/Preload.h"
#include "client/app/ScreenShotHelper.h"
#include "client/app/StartTrouble.h"
#include "client/app/TimerComponent.h"
#include "client/app/TimerManager.h"
#include "client/app/UpdateScript.h"
#include "client/app/WebRequestLogger.h"
#include "client/app/WindowComponents.h"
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
