// Voice messages as the chat's views and scripts handle them: the talk button, the play button, and playing by itself
// what arrives. Scripts see it as part of `ChatInterface`.
//
//     if (chat.StartRecord()) ...                          // while the button is held
//     int seconds = chat.EndRecord();
//     if (chat.IsLongEnough(seconds)) chat.StartVoiceHand(seconds, true, eWorld, nullptr);
#pragma once

#include "client/chat/records/ChatActorInfo.h"
#include "client/chat/records/ChatSettingRecords.h"
#include "engine/core/OrderedMap.h"

namespace client {

class ChatVoiceControl {
public:
    static inline bool Recording = false;
    // By channel: whether its voices play by themselves, and the ids of those that wait, oldest first.
    static inline OrderedMap<int, bool> AutoPlaySetting;
    static inline OrderedMap<int, std::vector<std::string>> VoiceAutoPlayPool;
    static inline int VoiceAutoPlayPoolSize = 10;
    static inline bool IsOnlyPalyInWifi = false;
    static inline std::shared_ptr<Ponticello> CurrentPonticello = std::make_shared<Ponticello>();  // none: no change

    bool StartRecord();
    int EndRecord();  // the seconds begun; -1 when nothing was recorded
    void StartVoiceHand(int len, bool isPublic, int channel, ChatActorInfo* info);
    // A second press stops it.
    void PlayVoice(const std::string& fileId, int64_t actorId) { Play(fileId, true); }

    static void InitAutoPlaySetting(const std::vector<int>& channels, const std::vector<int>& settings,
                                    int isOnlyPlayInWifi);
    static void ChangeOnlyWifi(int onlyWifi) { IsOnlyPalyInWifi = onlyWifi == 1; }
    static void ChangeAutoPlaySetting(int channel, int setting);
    static void SetPonticello(int index, float tmpo, float ptich) {
        if (!CurrentPonticello) CurrentPonticello = std::make_shared<Ponticello>();
        *CurrentPonticello = {index, tmpo, ptich};
    }
    bool AutoPlayOne();  // false: nobody waits

    BOOST_DESCRIBE_CLASS(ChatVoiceControl, (),
                         (Recording, IsOnlyPalyInWifi, VoiceAutoPlayPool, VoiceAutoPlayPoolSize, CurrentPonticello,
                          StartRecord, EndRecord, StartVoiceHand, PlayVoice, InitAutoPlaySetting, ChangeOnlyWifi,
                          ChangeAutoPlaySetting, SetPonticello),
                         (), ())

    // ---- for the chat itself
    static void ListenToVoices();
    void ForgetVoices();  // the player leaves
    static void CountRecordTime(float seconds);
    // Both tell the player why he can't go on.
    static bool IsRecordFull();
    static bool IsLongEnough(int seconds);
    static void Toast(const std::string& text);

private:
    void Play(const std::string& fileId, bool isAskedFor);
    static void StopVoiceSound();
    static void SendRecognised(const std::string& fileId, std::string text, int len, bool isPublic, int channel,
                               ChatActorInfo* target);
    static float secondsLeft_;           // of the recording
    std::string voiceDownloadFilePaths;  // of this player
};

}  // namespace client
