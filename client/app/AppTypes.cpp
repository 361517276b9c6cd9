#include "client/app/AppTypes.h"

#include "client/app/AppDataModel.h"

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
#include "client/app/Preload.h"
#include "client/app/StartTrouble.h"
#include "client/app/TimerComponent.h"
#include "client/app/TimerManager.h"
#include "client/app/UpdateScript.h"
#include "client/app/WebRequestLogger.h"
#include "client/app/WindowComponents.h"

namespace client {

void RegisterAppTypes() {
    Register<AppDataModel>("ConfigData.AppDataModel")
        .Defaults("AppConfig_GetBool", false)
        .Defaults("AppConfig_GetInt", 0)
        .Defaults("AppConfig_GetFloat", 0.0f)
        .Defaults("AppConfig_GetString", nullptr)
        .Defaults("GetVersionJsonByKey", 0);
    Register<ActiveIfAppConfig>("ActiveIfAppConfig");
    Register<ApplicationDefaults>("ApplicationDefaults");
    Register<ApplicationStateController>("ApplicationStateController");
    Register<BriskWithCallback>("BriskWithCallback");
    Register<CheckSystemInfo>("CheckSystemInfo");
    Register<DeviceComponent>("DeviceComponent");
    Register<EnableGameObjectByApiLevel>("EnableGameObjectByApiLevel");
    Register<FirstInstallScript>("FirstInstallScript");
    Register<HideCustomSplash>("HideCustomSplash");
    Register<IOSObserver>("IOSObserver");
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
    Register<PCSetWindowPositionCenter>("PCSetWindowPositionCenter");
    Register<PCWindowRefreshRatio>("PCWindowRefreshRatio");
    Register<PCWindowsSizeCompoment>("PCWindowsSizeCompoment");
    Register<PCWindowsTitleNameCompoment>("PCWindowsTitleNameCompoment");
    Register<PCZuJianManager>("PCZuJianManager");
    Register<Preload>("Preload");
    Register<StartTrouble>("StartTrouble");
    Register<TimerComponent>("TimerComponent");
    Register<TimerManager>("TimerManager");
    Register<UpdateScript>("UpdateScript");
    Register<WebRequestLogger>("WebRequestLogger");
}

}  // namespace client
