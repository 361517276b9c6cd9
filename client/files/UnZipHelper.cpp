#include "client/files/UnZipHelper.h"

#include "client/files/Decompress.h"
#include "client/frame/MsgDispatcher.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/web/WebRequest.h"

namespace client {

UnZipHelper& UnZipHelper::Create(const std::string& srcZip, const std::string& outPath) {
    UnZipHelper& helper = SceneObject::Create("UnZipHelper@" + srcZip).AddComponent<UnZipHelper>();
    helper.Init(srcZip, outPath);
    return helper;
}

bool UnZipHelper::UnZipFile(const std::string& fileUrl, const std::string& dir) {
    return Decompress(true).UnZip(fileUrl, dir);
}

void UnZipHelper::Init(const std::string& srcZip, const std::string& outPath) {
    m_srcZip = srcZip;
    m_outPath = outPath;
}

void UnZipHelper::Start() {
    if (!m_srcZip.empty()) StartSequence(Fetch());
}

Sequence UnZipHelper::Fetch() {
    m_State = UNZIPSTATE::eLoadingFile;
    auto content = std::make_shared<Bytes>();
    {
        WebRequest request = WebRequest::Get(m_srcZip);
        request.DemandHttps();
        request.Send();
        co_await request;
        if (request.result() != WebResult::Success) {
            LogError("Unzip Error{}", request.error().value_or(""));
            m_State = UNZIPSTATE::eCompleteLoadError;
            m_IsDone = true;
            co_return;
        }
        *content = ToBytes(request.content());
    }
    m_State = UNZIPSTATE::eUnZipping;
    auto unpacked = std::make_shared<bool>(false);
    job_ = ThreadPool::Shared().Start([=, name = m_srcZip, folder = m_outPath](const Job& job) {
        *unpacked = Decompress(true, [&] { return job.cancelled(); }).UnZip(name, folder, content);
    });
    co_await job_;
    m_State = *unpacked ? UNZIPSTATE::eCompleteOK : UNZIPSTATE::eCompleteUnZipError;
    m_IsDone = true;
}

void UnZipHelper::Update() {
    if (!m_IsDone) return;
    m_IsDone = false;
    MsgDispatcher::SendMessage(GlobalEventType::UNZIP_COMPLETE, {static_cast<int>(m_State), m_srcZip});
    Destroy(sceneObject());
}

void UnZipHelper::OnDestroy() {
    if (job_) job_->Cancel();
}

}  // namespace client
