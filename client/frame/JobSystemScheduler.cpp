#include "client/frame/JobSystemScheduler.h"

#include "engine/core/SceneObject.h"

namespace client {

JobSystemScheduler& JobSystemScheduler::Instance() {
    if (!s_Instance) s_Instance = new JobSystemScheduler;
    if (!s_Driver) {
        SceneObject& object = SceneObject::Create("JobSystemScheduler");
        object.KeepAcrossScenes();
        object.AddComponent<JobSystemSchedulerUpdate>();
        object.AddComponent<JobSystemSchedulerLateUpdate>();
        s_Driver = &object;
        hasInstance = true;
    }
    return *s_Instance;
}

void JobSystemScheduler::AddUpdateJob(Job* job) {
    // A new component may have the address of a destroyed one, which is still in the list.
    auto same = [job](const Entry& entry) { return entry.job == job && !entry.isGone(); };
    if (job && std::none_of(m_UpdatingJobs.begin(), m_UpdatingJobs.end(), same))
        m_UpdatingJobs.push_back({job, dynamic_cast<Object*>(job)});
}

void JobSystemScheduler::RemoveUpdateJob(Job* job) {
    std::erase_if(m_UpdatingJobs, [job](const Entry& entry) { return entry.job == job; });
}

template <class Call>
void JobSystemScheduler::ForEachBackward(Call call) {
    for (size_t i = m_UpdatingJobs.size(); i-- > 0;) {
        if (i >= m_UpdatingJobs.size()) continue;  // a job may have removed others
        if (m_UpdatingJobs[i].isGone())
            m_UpdatingJobs.erase(m_UpdatingJobs.begin() + ptrdiff_t(i));
        else
            call(*m_UpdatingJobs[i].job);
    }
}

void JobSystemScheduler::OnUpdate() {
    ForEachBackward([](Job& job) { scheduleBatchedJobsCount += job.OnUpdate(); });
    scheduleBatchedJobsCount = 0;
}

void JobSystemScheduler::OnLateUpdate() {
    ForEachBackward([](Job& job) { job.OnLateUpdate(); });
}

}  // namespace client
