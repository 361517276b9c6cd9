// Checks and unpacks archives one after another on a thread, and hands each result back on the main thread.
//
//     DecompressManager::Instance().SendTask(std::make_shared<InstallPack>(path, folder, md5));
//
// One result a frame. Quitting stops the running task and drops the others.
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

// All but `OnFinishDecompress` is called on the worker thread.
class IDecompressTask {
public:
    virtual ~IDecompressTask() = default;
    virtual std::string getZipFileName() = 0;  // empty when the archive is in memory
    virtual std::string getDestFoldName() = 0;
    virtual std::optional<std::string> getFileCRC() = 0;  // expected lower-case hex MD5; none for no check
    virtual bool IsZip() = 0;                             // false: check only
    virtual void OnFinishDecompress(CommonStateCode eCode) = 0;
    virtual std::shared_ptr<const Bytes> getMemoryStream() = 0;  // the archive itself, when in memory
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
    JobHandle m_DecompressThread;  // set and cleared under the wait lock
};

}  // namespace client
