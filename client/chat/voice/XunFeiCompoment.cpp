#include "client/chat/voice/XunFeiCompoment.h"

#include "client/chat/PonticelloHelper.h"
#include "client/chat/records/VoiceTag.h"
#include "client/chat/service/ChatInterface.h"
#include "client/chat/service/ChatPlayer.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/CSTRING.h"
#include "client/frame/log/GameLogger.h"
#include "engine/audio/SpeechServices.h"
#include "engine/core/Time.h"
#include "engine/platform/Platform.h"
#include "engine/web/WebRequest.h"

namespace client {
namespace {

using enum BuiltInText;

engine::SpeechBridge& Speech() {
    return engine::SpeechBridge::current();
}

// Returns whether the server's reply is the id of a voice message, and not, for example, an error page.
bool IsVoiceId(std::string_view id) {
    return !id.empty() && id.size() <= 200 && id.find_first_of(" \t\r\n<>") == id.npos && id.find("/>") == id.npos;
}

}  // namespace

void XunFeiCompoment::Start() {
    instance_ = this;
    if (Platform::kind == PlatformKind::Android) {
        Speech().started.Add({[](int code) { GameLogger::ShowToast(std::to_string(code), LogType::Warning, 3); }});
        Speech().heard.AddUnique({this, &XunFeiCompoment::OnHeard});
        Speech().speechEnded.AddUnique({this, &XunFeiCompoment::OnSpeechEnded});
        Speech().failed.AddUnique({this, &XunFeiCompoment::OnFailed});
        Speech().Start(AppDataModel::AppConfig_GetString("speech.appId").value_or(""));
    }
    StartSequence(HandleQueue());
}

void XunFeiCompoment::OnDestroy() {
    Speech().heard.Remove({this, &XunFeiCompoment::OnHeard});
    Speech().speechEnded.Remove({this, &XunFeiCompoment::OnSpeechEnded});
    Speech().failed.Remove({this, &XunFeiCompoment::OnFailed});
    if (instance_.get() == this) instance_ = nullptr;
}

void XunFeiCompoment::SetErr(const std::string& t) {
    if (AppDataModel::AppConfig_GetBool("showXunFeiLog")) GameLogger::ShowToast(t, LogType::Warning, 3);
}

// ---- the queue of recordings that wait for speech recognition

void XunFeiCompoment::UnderStand(Bytes buff, int channel, bool isPublic, ChatActorInfo* chatActorInfo, int len) {
    PerHand.push_back({std::move(buff), len, isPublic, chatActorInfo ? chatActorInfo->Clone() : nullptr, channel});
}

Sequence XunFeiCompoment::HandleQueue() {
    while (true) {
        if (!PerHand.empty() && !_currModel) {
            _currModel = std::move(PerHand.front());
            PerHand.pop_front();
            Recognise();
        }
        co_await Seconds(1);
    }
}

void XunFeiCompoment::Recognise() {
    heard_.clear();
    if (Platform::kind != PlatformKind::Android) {
        recognised_ = CSTRING::GET_CN(Platform::kind == PlatformKind::WindowsPlayer ? VoiceOnDesktop : VoiceElsewhere);
        return;
    }
    awaited_ = ++given_;
    if (!Speech().Recognise(_currModel->Buff, awaited_)) Finish(NothingHeard);
}

void XunFeiCompoment::Finish(BuiltInText toast) {
    GameLogger::ShowToast(CSTRING::GET_CN(toast), LogType::Warning, 3);
    _currModel.reset();
    timeout.reset();
    awaited_ = 0;
}

void XunFeiCompoment::OnHeard(int number, const std::string& text, bool last) {
    if (number != awaited_) return;
    SetErr("onResult");
    heard_ += text;
    if (!last) return;
    SetErr(heard_);
    recognised_ = std::exchange(heard_, {});
    awaited_ = 0;
}

void XunFeiCompoment::OnSpeechEnded(int number) {
    SetErr("onEndOfSpeech");
    if (number == awaited_) timeout = patience;
}

void XunFeiCompoment::OnFailed(int number, const std::string& error) {
    SetErr(error);
    if (number == awaited_) Finish(NothingHeard);
}

void XunFeiCompoment::Update() {
    Speech().Poll();
    if (recognised_) {
        timeout.reset();
        SetErr("start ---------------");
        StartSequence(Upload(*std::exchange(recognised_, std::nullopt)));
    } else if (timeout && (*timeout -= Time::delta()) < 0) {
        SetErr("timeout");
        Finish(NothingHeard);
    }
}

// ---- uploading to the voice server

Sequence XunFeiCompoment::Upload(std::string words) {
    const XunFeiPerHandModel& model = *_currModel;
    const std::shared_ptr<Ponticello> changer = ChatInterface::CurrentPonticello;
    const bool isChanged = changer && changer->Index != 0 && changer->Index != 1;
    const std::optional<Bytes> voice =
        isChanged ? PonticelloHelper::Ponticello(model.Buff, changer->Tmpo, changer->Pitch) : std::optional(model.Buff);
    if (!voice || voice->empty()) {
        Finish(VoiceNotSent);
        co_return;
    }
    SetErr("start upload");
    WebRequest request =
        WebRequest::PostParts(AppDataModel::AppConfig_GetString("voice.uploadUrl").value_or(""),
                              {{"voice", std::string(AsText(*voice)), "voice.dat", "application/octet-stream"},
                               {"actorId", std::to_string(ChatPlayer::Id())}});
    request.SetTimeout(30);
    request.Send();
    co_await request;
    const std::string id = request.result() == WebResult::Success ? request.TakeContent() : "";
    if (!IsVoiceId(id)) {
        Finish(VoiceNotSent);
        co_return;
    }
    SetErr("end upload");
    const XunFeiPerHandModel done = *std::exchange(_currModel, std::nullopt);
    const std::string text = VoiceTag::Text(done.VoiceLength, id, words);
    if (done.IsPublic)
        ChatInterface::Req_SendPublicMsg(done.Channel, text, false, ChatSending::Voice, "");
    else
        ChatInterface::Req_SendPrivateMsg(text, done.ChatActorInfo.get(), ChatSending::Voice, "");
}

}  // namespace client
