// The chat window, as seen by code that doesn't depend on the chat's interface. `Instance` is null while no chat window
// is open.
//
//     if (IChatWindow* window = IChatWindow::Instance()) window->SetCurrentChannelMain(window->CurrentChannel(), true);
#pragma once

#include "engine/core/Object.h"
#include "engine/math/Vec.h"

namespace client {

class IChatWindow {
public:
    using EngineObject = void;
    virtual ~IChatWindow() = default;
    static IChatWindow* Instance() { return instance_.get(); }
    static void Provide(IChatWindow* window) { instance_ = window; }

    virtual int CurrentChannel() const = 0;
    // Shows another channel. With `isForce`, the messages are loaded again even if the channel is the current one.
    virtual void SetCurrentChannelMain(int channel, bool isForce) = 0;
    // Rebuilds the lines of the current channel.
    virtual void RereadChannel() = 0;
    virtual void SetChannelMarker(int channel, bool on) = 0;
    // Returns whether another panel or page covers the messages.
    virtual bool isContentHidden() const = 0;

    // Sets the badge that counts the messages which arrived while the list wasn't scrolled to the end.
    virtual void SetNewMessageNum(int num) = 0;
    virtual bool isContentTallerThanView() const = 0;

    virtual void LianXiRenAddRedPoint(int64_t actorId) = 0;
    virtual void OnRecentChatActorAdd() = 0;
    virtual void OnRecentChatActorSelected() = 0;
    virtual void OnRecentChatActorRefresh() = 0;
    // Opens the menu for a sender, beside the message.
    virtual void ExtenOpen3(int64_t actorId, const engine::Vec3& position, int serverID) = 0;

private:
    static inline engine::Ref<IChatWindow> instance_;
};

}  // namespace client
