// Voice messages for the chat's views and scripts: recording, playback, and automatic playback of new messages. Scripts
// access it as part of `ChatInterface`.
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
    // By channel: whether voice messages are played automatically, and the ids of those that wait, oldest first.
    static inline OrderedMap<int, bool> AutoPlaySetting;
    static inline OrderedMap<int, std::vector<std::string>> VoiceAutoPlayPool;
    static inline int VoiceAutoPlayPoolSize = 10;
    static inline bool IsOnlyPalyInWifi = false;
    // how the player's voice is changed before it is sent; null: unchanged
    static inline std::shared_ptr<Ponticello> CurrentPonticello = std::make_shared<Ponticello>();

    bool StartRecord();
    int EndRecord();  // returns the length in seconds, rounded up; -1 if nothing was recorded
    void StartVoiceHand(int len, bool isPublic, int channel, ChatActorInfo* info);
    // Plays a voice message. If one is being played already, stops that one instead.
    void PlayVoice(const std::string& fileId, int64_t actorId) { Play(fileId, true); }

    static void InitAutoPlaySetting(const std::vector<int>& channels, const std::vector<int>& settings,
                                    int isOnlyPlayInWifi);
    static void ChangeOnlyWifi(int onlyWifi) { IsOnlyPalyInWifi = onlyWifi == 1; }
    static void ChangeAutoPlaySetting(int channel, int setting);
    static void SetPonticello(int index, float tmpo, float ptich) {
        if (!CurrentPonticello) CurrentPonticello = std::make_shared<Ponticello>();
        *CurrentPonticello = {index, tmpo, ptich};
    }
    bool AutoPlayOne();  // plays the next waiting message; returns false if there is none

    BOOST_DESCRIBE_CLASS(ChatVoiceControl, (),
                         (Recording, IsOnlyPalyInWifi, VoiceAutoPlayPool, VoiceAutoPlayPoolSize, CurrentPonticello,
                          StartRecord, EndRecord, StartVoiceHand, PlayVoice, InitAutoPlaySetting, ChangeOnlyWifi,
                          ChangeAutoPlaySetting, SetPonticello),
                         (), ())

    // ---- used by the chat itself, not by scripts
    static void ListenToVoices();
    // Stops recording and playback, and deletes the downloaded messages. Called when the player leaves.
    void ForgetVoices();
    static void CountRecordTime(float seconds);
    // Return whether the running recording has reached the limit, and whether a recording is long enough to be sent. If
    // it has reached the limit or is too short, they also notify the player.
    static bool IsRecordFull();
    static bool IsLongEnough(int seconds);
    static void Toast(const std::string& text);

private:
    void Play(const std::string& fileId, bool isAskedFor);
    static void StopVoiceSound();
    static void SendRecognised(const std::string& fileId, std::string text, int len, bool isPublic, int channel,
                               ChatActorInfo* target);
    static float secondsLeft_;           // seconds for which the player can still record
    std::string voiceDownloadFilePaths;  // the player's download folder
};

}  // namespace client
