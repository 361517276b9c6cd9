// Runs file operations on worker threads, at most two at a time and never two on the same file. The others wait in
// order.
//
//     auto request = FileReadCRCRequest::Create(path);
//     co_await request;
//     if (request->error().empty()) Compare(request->crc());
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/jobs/ThreadPool.h"

namespace client {

class FileIORequest {
public:
    explicit FileIORequest(std::string filename) : filename_(std::move(filename)) {}
    virtual ~FileIORequest() = default;

    // Becomes true on the main thread, in the manager's Update.
    bool isDone() const { return isDone_; }
    const std::string& filename() const { return filename_; }
    // Valid when done.
    const std::string& error() const { return error_; }

protected:
    // Performs the file operation, on a worker thread. If it throws, `error` returns the exception's text.
    virtual void ReadFileContent(const Job& job) = 0;

private:
    friend class FileIORequestManager;
    std::string filename_, error_;
    bool isDone_ = false;
    JobHandle job_;
};

class FileReadCRCRequest : public FileIORequest {
public:
    using FileIORequest::FileIORequest;
    static std::shared_ptr<FileReadCRCRequest> Create(const std::string& filename);
    uint32_t crc() const { return crc_; }

protected:
    void ReadFileContent(const Job& job) override;

private:
    uint32_t crc_ = 0;
};

class FileIORequestManager : public SharedSingletonBehaviour<FileIORequestManager> {
public:
    static constexpr size_t MAX_RUNNING_REQUEST = 2;

    void Add(std::shared_ptr<FileIORequest> request) { m_WaitingFileIORequests.push_back(std::move(request)); }
    void Update() override;

    BOOST_DESCRIBE_CLASS(FileIORequestManager, (Component), (), (), ())

private:
    bool IsBusy(const std::string& filename) const;

    std::vector<std::shared_ptr<FileIORequest>> m_WaitingFileIORequests, m_RunningFileIORequests;
};

// Writes data to a file after verifying its CRC-32, or verifies an existing file. Uses worker threads.
//
//     auto request = FileWriteThread::BeginWriteFile(path, std::move(bytes), crc);     // crc 0: not verified
//     co_await request;
//     if (!request->error.empty()) ...                                                 // the old file is unchanged
class FileWriteThread {
public:
    struct FileWriteRequest {
        std::string error;
        JobHandle job;
        bool isDone() const { return job->isDone(); }
    };
    using Request = std::shared_ptr<FileWriteRequest>;

    static Request BeginWriteFile(const std::string& filename, std::vector<uint8_t> bytes, int64_t crc);
    static Request BeginVerifyFile(const std::string& filename, int64_t crc);

private:
    static Request Start(char tag, std::function<void()> work);
};

}  // namespace client
