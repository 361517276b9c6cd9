/*
 * Moves tasks from a waiting queue through a worker to a finished queue, which `Update` empties on
 * the main thread. The worker lives only while there is work: `SendTask` starts it and `WorkOff`
 * clears its handle when it ends. `waitLock_` guards the waiting queue and the handle,
 * `finishLock_` the results.
 */
#include "client/files/DecompressManager.h"

#include "client/files/CrcVerify.h"
#include "client/files/Decompress.h"

namespace client {

void DecompressManager::SendTask(std::shared_ptr<IDecompressTask> task) {
    std::scoped_lock guard(waitLock_);
    m_WaitTaskList.push_back(std::move(task));
    if (!m_DecompressThread) m_DecompressThread = ThreadPool::Shared().Start([this](const Job& job) { WorkOff(job); });
}

void DecompressManager::WorkOff(const Job& job) {
    for (;;) {
        std::shared_ptr<IDecompressTask> task;
        {
            std::scoped_lock guard(waitLock_);
            if (m_WaitTaskList.empty() || job.cancelled()) {
                // Cleared under the same lock as the check for an empty queue. Otherwise
                // `SendTask` could add a task while the worker is ending, see a handle and start
                // no new one.
                m_DecompressThread = nullptr;
                return;
            }
            task = std::move(m_WaitTaskList.front());
            m_WaitTaskList.pop_front();
        }
        // Runs without a lock, so `SendTask` and `Update` don't wait for an archive to be
        // unpacked.
        CommonStateCode code = Run(*task, job);
        std::scoped_lock guard(finishLock_);
        m_FinishTaskList.push_back({std::move(task), code});
    }
}

// Every failure becomes the task's result, so that the tasks queued behind it still run.
CommonStateCode DecompressManager::Run(IDecompressTask& task, const Job& job) {
    // Holds the result for the current phase, so an exception is reported as a checksum error
    // before the check is passed and as an unpacking error after it.
    CommonStateCode failure = CommonStateCode::eCRCError;
    try {
        std::shared_ptr<const Bytes> memory = task.getMemoryStream();
        std::optional<std::string> expected = task.getFileCRC();
        if (expected && *expected != (memory ? CrcVerify::GenMD5(*memory)
                                             : Md5OfFile(task.getZipFileName(), [&] { return job.cancelled(); })))
            return failure;
        if (!task.IsZip()) return CommonStateCode::eOK;
        failure = CommonStateCode::eUncompressError;
        Decompress decompress(true, [&] { return job.cancelled(); });
        bool unpacked = decompress.UnZip(task.getZipFileName(), task.getDestFoldName(), memory);
        return unpacked ? CommonStateCode::eOK : failure;
    } catch (const std::exception&) {
        return failure;
    }
}

void DecompressManager::Update() {
    FinishTask finished;
    {
        std::scoped_lock guard(finishLock_);
        if (m_FinishTaskList.empty()) return;
        finished = std::move(m_FinishTaskList.front());
        m_FinishTaskList.pop_front();
    }
    // Called after the lock is released, so a slow callback doesn't block the worker.
    finished.m_Task->OnFinishDecompress(finished.m_ResultCode);
}

void DecompressManager::AbortDecompressThread() {
    JobHandle worker;
    {
        std::scoped_lock guard(waitLock_);
        m_WaitTaskList.clear();
        worker = m_DecompressThread;
    }
    // Waits without holding `waitLock_`, since the worker needs that lock to end; holding it here
    // would deadlock. A second call finds no worker and does nothing more.
    if (worker) {
        worker->Cancel();
        worker->Wait();
    }
    std::scoped_lock guard(waitLock_, finishLock_);
    m_DecompressThread = nullptr;  // a worker that was cancelled before it began hasn't cleared this itself
    m_FinishTaskList.clear();
}

}  // namespace client
