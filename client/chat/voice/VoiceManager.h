// Records from the microphone and keeps the clips as WAV files in the player's folder.
//
//     VoiceManager voices;
//     VoiceManager::ErrorType why;
//     if (voices.StartRecord(why)) ...
//     int seconds = voices.StopRecord();
//     std::optional<std::string> name = voices.SaveVoiceFile("10012", "10044");
#pragma once

#include "client/Common.h"
#include "engine/audio/AudioClip.h"
#include "engine/files/Bytes.h"

namespace client {

class VoiceManager {
public:
    static constexpr const char* _dirType = "Voice";
    static constexpr int MaxRecordTime = 30;    // seconds
    static constexpr int SamplingRate = 22050;  // samples per second
    enum class ErrorType { None = 0, 没有找到录音设备 = 1 };

    bool StartRecord(ErrorType& error);
    int StopRecord();                // returns the length in whole seconds
    std::optional<Bytes> GetData();  // returns a WAV file, or nullopt without a recording
    // Saves the recording as a WAV file and returns the file's name, or nullopt without a recording.
    std::optional<std::string> SaveVoiceFile(const std::string& actorId, const std::string& targetActorId);
    static std::optional<Bytes> ReadVoiceFile(const std::string& fileName, const std::string& actorId,
                                              const std::string& targetActorId);
    static Strong<AudioClip> ReadVoiceFileToAudioClicp(const std::string& fileName, const std::string& actorId,
                                                       const std::string& targetActorId);
    static void PlayVoice(const Strong<AudioClip>& clip);

private:
    Strong<AudioClip> _clip;
    std::optional<Bytes> _data;
};

}  // namespace client
