#include "client/app/AppTypes.h"

#include "client/app/BriskWithCallback.h"
#include "client/app/GameLogger.h"
#include "client/app/JobSystemScheduler.h"
#include "client/app/Looper.h"
#include "client/app/WebRequestLogger.h"

namespace client {

void RegisterAppTypes() {
    Register<BriskWithCallback>("BriskWithCallback");
    Register<JobSystemSchedulerLateUpdate>("JobSystemSchedulerLateUpdate");
    Register<JobSystemSchedulerUpdate>("JobSystemSchedulerUpdate");
    Register<Looper>("Looper");
    Register<LoggerBriskBehaviour>("LoggerBriskBehaviour");
    Register<WebRequestLogger>("WebRequestLogger");
}

}  // namespace client
