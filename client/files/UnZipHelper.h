// Downloads an archive, unpacks it on a worker thread, sends UNZIP_COMPLETE and destroys itself.
//
//     UnZipHelper::Create("https://content.example/pack.zip", folder);
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/jobs/ThreadPool.h"

namespace client {

enum class UNZIPSTATE {
    eNone = 0,
    eLoadingFile = 1,
    eUnZipping = 2,
    eCompleteLoadError = 3,
    eCompleteUnZipError = 4,
    eCompleteOK = 5
};

class UnZipHelper : public Component {
public:
    static UnZipHelper& Create(const std::string& srcZip, const std::string& outPath);
    // Blocks until the archive is unpacked, and reports the progress.
    static bool UnZipFile(const std::string& fileUrl, const std::string& dir);

    void Init(const std::string& srcZip, const std::string& outPath);
    void Start() override;
    void Update() override;
    void OnDestroy() override;

    std::string m_srcZip, m_outPath;
    UNZIPSTATE m_State = UNZIPSTATE::eNone;

    BOOST_DESCRIBE_CLASS(UnZipHelper, (Component), (m_srcZip, m_outPath), (), ())

private:
    Sequence Fetch();
    bool m_IsDone = false;
    JobHandle job_;
};

}  // namespace client
