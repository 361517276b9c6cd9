// Calls systems each frame so that they can prepare jobs for other threads. The engine's thread pool starts the jobs by
// itself.
//
//     JobSystemScheduler::Instance().AddUpdateJob(&culling);      // the last one added runs first
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace client {

class JobSystemScheduler {
public:
    class IJobSystemSchedulerUpdateJob {
    public:
        virtual int OnUpdate() = 0;  // returns the number of jobs that it has prepared
        virtual void OnLateUpdate() = 0;

    protected:
        ~IJobSystemSchedulerUpdateJob() = default;
    };
    using Job = IJobSystemSchedulerUpdateJob;

    static JobSystemScheduler& Instance();
    static inline bool hasInstance = false;
    static inline int scheduleBatchedJobsCount = 0;  // number of jobs prepared in this frame so far

    void AddUpdateJob(Job* job);
    // Removes a job. Must be called before the job is destroyed, unless it is a component.
    void RemoveUpdateJob(Job* job);
    void OnUpdate();
    void OnLateUpdate();

private:
    template <class Call>
    void ForEachBackward(Call call);

    struct Entry {
        Job* job;
        Ref<Object> owner;  // the job, if it is an engine object; becomes null when the job is destroyed
        bool isGone() const { return !job || (owner.everSet() && !owner); }
    };
    static inline JobSystemScheduler* s_Instance = nullptr;
    static inline Ref<Object> s_Driver;  // scene object that calls the scheduler each frame
    std::vector<Entry> m_UpdatingJobs;
};

class JobSystemSchedulerUpdate : public Component {
public:
    void Update() override { JobSystemScheduler::Instance().OnUpdate(); }
    BOOST_DESCRIBE_CLASS(JobSystemSchedulerUpdate, (Component), (), (), ())
};

class JobSystemSchedulerLateUpdate : public Component {
public:
    void LateUpdate() override { JobSystemScheduler::Instance().OnLateUpdate(); }
    BOOST_DESCRIBE_CLASS(JobSystemSchedulerLateUpdate, (Component), (), (), ())
};

}  // namespace client
