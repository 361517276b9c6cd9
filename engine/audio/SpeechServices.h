// Services that a platform may bring: voice messages, and speech turned into text and back. Without one nothing is
// initialised, which callers show to the player.
//
//     if (!VoiceService::current().isInitialised()) ...
//     int code = VoiceService::current().StartRecording(path);     // 0: begun; any other is the service's own
//
// What a service finishes reaches its listener inside `Poll`, once a frame on the main thread.
#pragma once

#include "engine/core/Signal.h"

namespace engine {

class VoiceService {
public:
    static constexpr int notInitialised = 4105;
    enum class Finished { KeyApplied, Uploaded, Downloaded, Played, Recognised };

    virtual ~VoiceService() = default;
    // In this order, before anything else. The ids are settings of the game, `openId` names the device.
    virtual int SetAppInfo(const std::string& appId, const std::string& appKey, const std::string& openId) {
        return notInitialised;
    }
    virtual int Init() { return notInitialised; }
    virtual bool isInitialised() const { return false; }
    virtual int ApplyMessageKey(int timeoutMs) { return notInitialised; }

    virtual int StartRecording(const std::string& path) { return notInitialised; }
    virtual int StopRecording() { return notInitialised; }
    virtual int Upload(const std::string& path, int timeoutMs) { return notInitialised; }
    virtual int Download(const std::string& fileId, const std::string& path, int timeoutMs) { return notInitialised; }
    virtual int Play(const std::string& path) { return notInitialised; }
    virtual int StopPlaying() { return notInitialised; }
    virtual int ToText(const std::string& fileId, int language, int timeoutMs) { return notInitialised; }
    virtual void Poll() {}
    virtual void Pause() {}  // with the application
    virtual void Resume() {}
    // Code 0: done. `text` is what was recognised.
    Signal<void(Finished what, int code, const std::string& fileId, const std::string& text)> finished;

    static VoiceService& current() { return provided() ? *provided() : none(); }
    static void Provide(VoiceService* service) { provided() = service; }

private:
    static VoiceService& none() {
        static auto* service = new VoiceService;
        return *service;
    }
    static VoiceService*& provided() {
        static VoiceService* service = nullptr;
        return service;
    }
};

class SpeechBridge {
public:
    virtual ~SpeechBridge() = default;
    virtual bool isPresent() const { return false; }
    virtual bool Start(const std::string& appId) { return false; }  // before anything else; `started` follows
    virtual bool Listen() { return false; }
    // What comes of it carries `number`: a late answer must not join the next recording. Live speech has number 0.
    virtual bool Recognise(std::span<const uint8_t> recording, int number) { return false; }
    virtual bool Say(const std::string& text) { return false; }
    virtual void Poll() {}
    Signal<void(int code)> started;
    Signal<void(int number)> speechBegan, speechEnded;
    Signal<void(int number, const std::string& text, bool last)> heard;  // piece by piece
    Signal<void(int number, const std::string& error)> failed;

    static SpeechBridge& current() { return provided() ? *provided() : none(); }
    static void Provide(SpeechBridge* bridge) { provided() = bridge; }

private:
    static SpeechBridge& none() {
        static auto* bridge = new SpeechBridge;
        return *bridge;
    }
    static SpeechBridge*& provided() {
        static SpeechBridge* bridge = nullptr;
        return bridge;
    }
};

}  // namespace engine
