#include "client/chat/voice/VoiceManager.h"

#include "client/effects/sound/SoundManager.h"
#include "client/script/UserLocalSetting.h"
#include "engine/audio/Microphone.h"
#include "engine/math/Random.h"

namespace client {

bool VoiceManager::StartRecord(ErrorType& error) {
    _data.reset();
    error = Microphone::Start(MaxRecordTime, SamplingRate) ? ErrorType::None : ErrorType::没有找到录音设备;
    if (error != ErrorType::None) return false;
    _clip = nullptr;
    return true;
}

int VoiceManager::StopRecord() {
    Strong<AudioClip> recorded = Microphone::Stop();
    if (!recorded || recorded->sampleCount() == 0) return 0;
    _clip = recorded;
    return int(_clip->sampleCount()) / SamplingRate;
}

std::optional<Bytes> VoiceManager::GetData() {
    if (!_data && _clip) _data = AudioClip::Encode(_clip->samples(), _clip->channels(), _clip->frequency());
    return _data;
}

std::optional<std::string> VoiceManager::SaveVoiceFile(const std::string& actorId, const std::string& targetActorId) {
    const std::optional<Bytes> data = GetData();
    if (!data) return std::nullopt;
    const std::string name = UniqueId::New().Text() + ".wav";
    WriteUserDataHelper(actorId, targetActorId, _dirType).WriteAllBytes(name, *data);
    return name;
}

std::optional<Bytes> VoiceManager::ReadVoiceFile(const std::string& fileName, const std::string& actorId,
                                                 const std::string& targetActorId) {
    return WriteUserDataHelper(actorId, targetActorId, _dirType).ReadAllBytes(fileName);
}

Strong<AudioClip> VoiceManager::ReadVoiceFileToAudioClicp(const std::string& fileName, const std::string& actorId,
                                                          const std::string& targetActorId) {
    const std::optional<Bytes> data = ReadVoiceFile(fileName, actorId, targetActorId);
    return data ? AudioClip::Decode(*data, fileName) : nullptr;
}

void VoiceManager::PlayVoice(const Strong<AudioClip>& clip) {
    SoundManager* sounds = SoundManager::Instance();
    if (AudioSource* voice = sounds ? sounds->GetVoiceSound() : nullptr; voice && clip) voice->PlayOneShot(clip);
}

}  // namespace client
