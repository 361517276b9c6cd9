#include "client/frame/FrameTypes.h"

#include "client/frame/ApplicationStateController.h"
#include "client/frame/GlobalEventType.h"
#include "client/frame/JobSystemScheduler.h"
#include "client/frame/Looper.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/GamePath.h"
#include "client/frame/config/IFileProcessor.h"
#include "client/frame/config/OptionInterface.h"
#include "client/frame/config/OptionsOfScripts.h"
#include "client/frame/config/SceneDefault.h"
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
#include "engine/core/Errors.h"
#include "engine/lua/ScriptProperties.h"

namespace client {
namespace {

// Lets scripts write `PCSDKProxy.Instance:Update()`.
template <class T, auto instance>
void OfferSingleton() {
    OfferToScripts([] {
        BindClass<T>({}, [](script::ClassBinding& binding) { script::AddProperty<instance>(binding, "Instance"); });
    });
}

// Returns the file processor for scripts. The pointer doesn't own the processor, which lives until the process ends.
std::shared_ptr<IFileProcessor> FileProcessor() {
    return {std::shared_ptr<void>(nullptr, [](void*) {}), GamePath::fileProcessor};
}
void SetFileProcessor(std::shared_ptr<IFileProcessor> processor) {
    if (!processor) throw BadArgument("files can't be read without a processor");
    GamePath::fileProcessor = processor.get();
}

// Members of the settings that scripts reach although they aren't in the class descriptions.
void BindSettings() {
    BindClass<AppDataModel>({}, [](script::ClassBinding& model) {
        script::AddMember<AppDataModel>(model, "RegOption", &RegOptionOfScripts);
    });
    BindClass<GamePath>({}, [](script::ClassBinding& path) {
        script::AddProperty<&FileProcessor, &SetFileProcessor>(path, "fileProcessor");
        script::AddMember<GamePath>(path, "Init", &GamePath::Init);
        script::AddMember<GamePath>(path, "RedirectToCustomLocalFilePath", &GamePath::RedirectToCustomLocalFilePath);
    });
    BindClass<SceneDefault>({}, [](script::ClassBinding& layers) {
        script::AddMember<SceneDefault>(layers, "LAYER_DEFAULT", &SceneDefault::LAYER_DEFAULT);
        script::AddMember<SceneDefault>(layers, "EFFECT_MAX_LOD", &SceneDefault::EFFECT_MAX_LOD);
        script::AddMember<SceneDefault>(layers, "Initialize", &SceneDefault::Initialize);
        script::AddProperty<&SceneDefault::TOUCHMASK>(layers, "TOUCHMASK");
        script::AddProperty<&SceneDefault::SCENE_INVISIBLE_MASK>(layers, "SCENE_INVISIBLE_MASK");
    });
}

void RegisterDevice() {
    Register<AndroidSDKProxy>("AndroidSDKProxy");
    Register<CheckSystemInfo>("CheckSystemInfo");
    Register<DeviceComponent>("DeviceComponent");
    Register<HideCustomSplash>("HideCustomSplash");
    Register<IOSObserver>("IOSObserver");
    Register<IOSSDKHelper>("IOSSDKHelper");
    Register<IPhoneNative>("IPhoneNative");
    Register<PCCloseWindows>("PCCloseWindows");
    Register<PCEnterSend>("PCEnterSend");
    Register<PCKeyBoard_MouseClick>("PCKeyBoard_MouseClick");
    Register<PCSDKProxy>("PCSDKProxy");
    Register<PCSetWindowPositionCenter>("PCSetWindowPositionCenter");
    Register<PCWindowRefreshRatio>("PCWindowRefreshRatio");
    Register<PCWindowsSizeCompoment>("PCWindowsSizeCompoment");
    Register<PCWindowsTitleNameCompoment>("PCWindowsTitleNameCompoment");
    Register<PCZuJianManager>("PCZuJianManager");
    Register<PhoneNativeHelperManager>("PhoneNativeHelperManager");
    Register<ScreenShotHelper>("ScreenShotHelper");
    OfferToScripts([] {
        BindClass<AndroidSDKProxy>(
            {}, [](script::ClassBinding& proxy) { script::AddProperty<&AndroidSDKProxy::Insance>(proxy, "Insance"); });
    });
    OfferToScripts<IOSSDKHelper>();
    OfferToScripts<IPhoneNative>();
    OfferSingleton<PCSDKProxy, &PCSDKProxy::Instance>();
    OfferSingleton<PhoneNativeHelperManager, &PhoneNativeHelperManager::Instance>();
    OfferToScripts<ScreenShotHelper>();
}

}  // namespace

void RegisterFrameTypes() {
    Register<AppDataModel>("ConfigData.AppDataModel")
        .Defaults("AppConfig_GetBool", false)
        .Defaults("AppConfig_GetInt", 0)
        .Defaults("AppConfig_GetFloat", 0.0f)
        .Defaults("AppConfig_GetString", nullptr)
        .Defaults("GetVersionJsonByKey", 0);
    Register<ApplicationStateController>("ApplicationStateController");
    Register<BriskWithCallback>("BriskWithCallback");
    Register<GamePath>("FileSystem.GamePath");
    Register<JobSystemSchedulerLateUpdate>("JobSystemSchedulerLateUpdate");
    Register<JobSystemSchedulerUpdate>("JobSystemSchedulerUpdate");
    Register<LoggerBriskBehaviour>("LoggerBriskBehaviour");
    Register<Looper>("Looper");
    Register<OptionInterface>("Lua.OptionInterface");
    Register<SceneDefault>("SceneDefault");
    Register<TimerComponent>("TimerComponent");
    Register<TimerManager>("TimerManager");
    Register<WebRequestLogger>("WebRequestLogger");
    OfferToScripts<ApplicationStateController>();
    OfferToScripts(BindSettings);
    OfferToScripts([] { BindEnum<GlobalEventType>("GlobalEventType"); });
    OfferToScripts([] { BindEnum<eApplicationState>("eApplicationState"); });
    OfferToScripts([] { BindEnum<PathType>("FileSystem.PathType"); });
    SceneDefault::DeclareNames();
    RegisterDevice();
}

}  // namespace client
