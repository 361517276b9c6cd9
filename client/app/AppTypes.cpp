#include "client/app/AppTypes.h"

#include "client/app/JobSystemScheduler.h"
#include "client/app/Looper.h"

namespace client {

void RegisterAppTypes() {
    Register<JobSystemSchedulerLateUpdate>("JobSystemSchedulerLateUpdate");
    Register<JobSystemSchedulerUpdate>("JobSystemSchedulerUpdate");
    Register<Looper>("Looper");
    Register<ManagerRoot>("ManagerRoot");
}

}  // namespace client
