// Lets systems prepare jobs for other threads each frame. The engine's pool begins them by itself.
//
//     JobSystemScheduler::Instance().AddUpdateJob(&culling);      // runs last added first
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace client {

class JobSystemScheduler {
public:
    class IJobSystemSchedulerUpdateJob {
    public:
        virtual int OnUpdate() = 0;  // how many jobs it has prepared
        virtual void OnLateUpdate() = 0;

    protected:
        ~IJobSystemSchedulerUpdateJob() = default;
    };
    using Job = IJobSystemSchedulerUpdateJob;

    static JobSystemScheduler& Instance();
    static inline bool hasInstance = false;
    static inline int scheduleBatchedJobsCount = 0;  // prepared in this frame so far

    void AddUpdateJob(Job* job);
    // Must be called before the job dies, unless it is a component.
    void RemoveUpdateJob(Job* job);
    void OnUpdate();
    void OnLateUpdate();

private:
    template <class Call>
    void ForEachBackward(Call call);

    struct Entry {
        Job* job;
        Ref<Object> owner;  // when the job is an engine object
        bool isGone() const { return !job || (owner.everSet() && !owner); }
    };
    static inline JobSystemScheduler* s_Instance = nullptr;
    static inline Ref<Object> s_Driver;  // calls it each frame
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
