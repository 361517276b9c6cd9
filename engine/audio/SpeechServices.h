// Interfaces to the platform's services: voice messages, speech recognition and speech synthesis. If the platform
// provides none, every call fails with `notInitialised` or false, which callers show to the player.
//
//     if (!VoiceService::current().isInitialised()) ...
//     int code = VoiceService::current().StartRecording(path);  // 0 if started, otherwise the service's own error code
//
// Results reach the listeners from within `Poll`, which is called each frame on the main thread.
#pragma once

#include "engine/core/Signal.h"

namespace engine {

class VoiceService {
public:
    static constexpr int notInitialised = 4105;
    enum class Finished { KeyApplied, Uploaded, Downloaded, Played, Recognised };

    virtual ~VoiceService() = default;
    // SetAppInfo, Init and ApplyMessageKey have to be called first, in this order. The ids are settings of the game;
    // `openId` identifies the device.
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
    virtual void Pause() {}  // called when the application is paused
    virtual void Resume() {}
    // Fired when the operation `what` has ended. Code 0 means success. `text` is the recognised text.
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
    // Starts the service; has to be called before the functions below. The result arrives by `started`.
    virtual bool Start(const std::string& appId) { return false; }
    virtual bool Listen() { return false; }
    // Recognises the speech in a recording. The result carries the same `number`, so that the caller knows which
    // recording it belongs to. Live speech has number 0.
    virtual bool Recognise(std::span<const uint8_t> recording, int number) { return false; }
    virtual bool Say(const std::string& text) { return false; }
    virtual void Poll() {}
    Signal<void(int code)> started;
    Signal<void(int number)> speechEnded;
    // the recognised text, which arrives in parts; `last` marks the final part
    Signal<void(int number, const std::string& text, bool last)> heard;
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
