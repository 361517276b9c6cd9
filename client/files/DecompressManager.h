// Verifies and unpacks archives one after another on a worker thread, and delivers each result on the main thread.
//
//     DecompressManager::Instance().SendTask(std::make_shared<InstallPack>(path, folder, md5));
//
// Delivers one result per frame. On quitting, the running task is stopped and the queued ones are dropped.
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/files/Bytes.h"
#include "engine/jobs/ThreadPool.h"

namespace client {

enum class CommonStateCode {
    eNull = -1,
    eOK = 0,
    eHttpProcessing = 1,
    eFinish = 2,
    eFileExists = 3,
    eUnreachable = 4,
    eError = 5,
    eAborted = 6,
    eConnectionTimedOut = 7,
    eTimedOut = 8,
    eDontSupportResume = 9,
    eFileLengthError = 10,
    eCRCError = 11,
    eUncompressError = 12,
    eFileNotInCDNDict = 13
};

// All functions but `OnFinishDecompress` are called on the worker thread.
class IDecompressTask {
public:
    virtual ~IDecompressTask() = default;
    virtual std::string getZipFileName() = 0;  // empty if the archive is in memory
    virtual std::string getDestFoldName() = 0;
    // expected MD5 in lower-case hexadecimal; empty to skip the check
    virtual std::optional<std::string> getFileCRC() = 0;
    virtual bool IsZip() = 0;  // if false, the archive is only verified
    virtual void OnFinishDecompress(CommonStateCode eCode) = 0;
    // the archive's bytes if it is in memory, otherwise null
    virtual std::shared_ptr<const Bytes> getMemoryStream() = 0;
};

class DecompressManager : public SingletonBehaviour<DecompressManager> {
public:
    void SendTask(std::shared_ptr<IDecompressTask> task);

    void Update() override;
    void OnApplicationQuit() override { AbortDecompressThread(); }
    void OnDestroy() override {
        AbortDecompressThread();
        SingletonBehaviour::OnDestroy();
    }

    BOOST_DESCRIBE_CLASS(DecompressManager, (Component), (), (), ())

private:
    struct FinishTask {
        std::shared_ptr<IDecompressTask> m_Task;
        CommonStateCode m_ResultCode;
    };

    void AbortDecompressThread();
    void WorkOff(const Job& job);
    static CommonStateCode Run(IDecompressTask& task, const Job& job);

    std::mutex waitLock_, finishLock_;
    std::deque<std::shared_ptr<IDecompressTask>> m_WaitTaskList;
    std::deque<FinishTask> m_FinishTaskList;
    JobHandle m_DecompressThread;  // guarded by waitLock_
};

}  // namespace client
