#include "client/chat/voice/GVoiceCompoment.h"

#include "client/effects/sound/SoundManager.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/GamePath.h"
#include "client/frame/device/PhoneNativeHelper.h"
#include "engine/files/Files.h"
#include "engine/math/Random.h"
#include "engine/platform/Platform.h"

namespace client {

using Finished = engine::VoiceService::Finished;

static engine::VoiceService& Voices() {
    return engine::VoiceService::current();
}

// ---- the service

// Initialises the service on phones. On a desktop, scripts do that.
void GVoiceCompoment::Awake() {
    GVoiceCompomentInstance = this;
    if (Platform::isMobile()) Initialise();
}

void GVoiceCompoment::Init() {
    if (GVoiceCompomentInstance) GVoiceCompomentInstance->Initialise();
}

static std::string OpenId() {
    try {
        if (std::string device = PhoneNativeHelperManager::Instance().GetIMEI(); !device.empty()) return device;
    } catch (const std::exception&) {
        // Not every device has an identifier.
    }
    return fmt::format("{}{}", DateTime::Now().Text("yyyyMMddHHmmss"), Random::Shared().Range(1, 999));
}

void GVoiceCompoment::Initialise() {
    ApplyKeySuccess = false;
    Voices().SetAppInfo(AppDataModel::AppConfig_GetString("voice.appId").value_or(""),
                        AppDataModel::AppConfig_GetString("voice.appKey").value_or(""), OpenId());
    InitSuccess = Voices().Init() == 0;
    if (!InitSuccess) return;
    Voices().finished.AddUnique({this, &GVoiceCompoment::OnFinished});
    ApplyForKey();
}

void GVoiceCompoment::ApplyForKey() {
    isKeyRefused_ = Voices().ApplyMessageKey(10000) != 0;
}

void GVoiceCompoment::Update() {
    Voices().Poll();
}
void GVoiceCompoment::OnApplicationPause(bool pauseStatus) {
    pauseStatus ? Voices().Pause() : Voices().Resume();
}
void GVoiceCompoment::OnDestroy() {
    if (GVoiceCompomentInstance != Ref<GVoiceCompoment>(this)) return;
    EndAll();
    Voices().finished.Remove({this, &GVoiceCompoment::OnFinished});
    GVoiceCompomentInstance = nullptr;
    InitSuccess = ApplyKeySuccess = false;
}

void GVoiceCompoment::OnFinished(Finished what, int code, const std::string& fileId, const std::string& text) {
    if (what == Finished::KeyApplied) isKeyRefused_ = !(ApplyKeySuccess = code == 0);
    if (what == Finished::Uploaded) OnUploaded(code, fileId);
    if (what == Finished::Recognised) OnRecognised(code, fileId, text);
    if (what == Finished::Downloaded) OnDownloaded(code, fileId);
    if (what == Finished::Played && IsPlaying() && fetching_.empty()) {
        playing_.clear();
        SoundManager::GiveMusicBack();
        if (code != 0) ReportVoice("播放结束错误");
    }
}

void GVoiceCompoment::Report(const std::string& word) {
    auto handler = errHandler_;
    if (handler)
        handler(word);
    else
        LogWarning("voice message: {}", word);
}

void GVoiceCompoment::ReportVoice(const std::string& word) {
    isAskedFor ? Report(word) : LogInfo("automatically played voice message: {}", word);
}

// ---- recording and sending

std::string GVoiceCompoment::RecordFilePath() {
    return JoinPath(GamePath::writablePath, "record.data");
}

static const char* WhyNot(bool isInitialised, bool hasKey) {
    return !isInitialised ? "语音功能初始化失败" : !hasKey ? "语音功能Apply Key申请失败" : "";
}

// Starts a recording. If the voice service has refused its access key, for example because the device was offline,
// requests the key again, so that a later attempt succeeds.
bool GVoiceCompoment::StartRecord(std::string& message) {
    message = WhyNot(InitSuccess, ApplyKeySuccess);
    if (InitSuccess && isKeyRefused_) ApplyForKey();
    if (message.empty() && HasHanding()) message = "上一个语音还在处理中，请稍后再试";
    if (!message.empty()) return false;
    StopPlay();  // otherwise the message would be heard in the recording
    if (int code = Voices().StartRecording(RecordFilePath()); code != 0) message = std::to_string(code);
    isRecording_ = message.empty();
    return isRecording_;
}

bool GVoiceCompoment::StopRecord(std::string& message) {
    message = WhyNot(InitSuccess, ApplyKeySuccess);
    isRecording_ = false;
    if (message.empty() && Voices().StopRecording() != 0) message = "语音录制失败";
    return message.empty();
}

// The recording keeps its channel and recipient, whatever the player does until its text has been recognised.
void GVoiceCompoment::StartHand(int len, bool isPublic, int channel, ChatActorInfo* target) {
    if (HasHanding()) return Report("上一个语音还在处理中，请稍后再试");
    if (!isPublic && !target) return Report("请先选择您要发送私聊的好友哦~");
    hand_.emplace(Recording{len, isPublic, channel, target ? target->Clone() : nullptr, ""});
    if (Voices().Upload(RecordFilePath(), 8000) != 0) FailHand("语音文件开始上传失败");
}

void GVoiceCompoment::FailHand(const std::string& word) {
    hand_.reset();
    Report(word);
}

// Returns whether a result belongs to the file `awaited`. Services may report errors without an id.
static bool IsAbout(const std::string& awaited, int code, const std::string& fileId) {
    return fileId == awaited || (code != 0 && fileId.empty());
}

void GVoiceCompoment::OnUploaded(int code, const std::string& fileId) {
    if (!hand_ || !hand_->fileId.empty()) return;
    if (code != 0) return FailHand("语音文件上传失败");
    hand_->fileId = fileId;
    if (Voices().ToText(fileId, 0, 6000) != 0) FailHand("语音文件翻译失败");
}

void GVoiceCompoment::OnRecognised(int code, const std::string& fileId, const std::string& text) {
    if (!hand_ || !IsAbout(hand_->fileId, code, fileId)) return;
    if (code != 0) return FailHand("语音文件翻译失败");
    LogInfo("翻译成功");  // the text isn't logged, to protect the players' privacy
    const Recording done = *std::exchange(hand_, std::nullopt);
    if (!translatorCompleteHandler_) return LogInfo("_translatorCompleteHandler 为 null");
    LogInfo("进入 _translatorCompleteHandler");
    auto handler = translatorCompleteHandler_;
    handler(fileId, text, done.len, done.isPublic, done.channel, done.target.get());
}

void GVoiceCompoment::SetGVoiceTranslatorCompleteHandler(GVoiceTranslatorCompleteHandler handler) {
    LogInfo("设置GVOICE COMPLETE HANDLER : is NULL={}", handler ? "False" : "True");
    translatorCompleteHandler_ = std::move(handler);
}

// ---- playback of other players' messages

// The name of a file during its download. It is renamed when it is complete, since the player may stop the download and
// press the button again.
static std::string Unfinished(const std::string& path) {
    return path + ".part";
}

void GVoiceCompoment::StartDownload(const std::string& fileId, const std::string& downloadPath) {
    StopPlay();
    if (Voices().Download(fileId, Unfinished(downloadPath), 60000) != 0) return ReportVoice("语音开始下载失败");
    playing_ = downloadPath;
    fetching_ = fileId;
}

void GVoiceCompoment::OnDownloaded(int code, const std::string& fileId) {
    if (fetching_.empty() || !IsAbout(fetching_, code, fileId)) return;
    fetching_.clear();
    const std::string path = std::exchange(playing_, {});
    std::error_code error;
    if (code == 0) fs::rename(Unfinished(path), path, error);
    if (code == 0 && !error) return StartPlay(path);
    fs::remove(Unfinished(path), error);
    ReportVoice("音频文件下载失败");
}

void GVoiceCompoment::StartPlay(const std::string& filePath) {
    StopPlay();
    if (Voices().Play(filePath) != 0) return ReportVoice("语音播放失败");
    playing_ = filePath;
    SoundManager::LowerMusicForVoice();
}

void GVoiceCompoment::StopPlay() {
    if (!IsPlaying()) return;
    playing_.clear();
    if (std::exchange(fetching_, {}).empty()) Voices().StopPlaying();
    SoundManager::GiveMusicBack();
}

void GVoiceCompoment::EndAll() {
    if (std::exchange(isRecording_, false)) Voices().StopRecording();
    hand_.reset();
    StopPlay();
}

}  // namespace client
