// The chat window, as all know it who have no part in it: the chat service, touches, the message list. There is one at
// most, and mostly none.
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
    // With `isForce` the present channel is read again, too.
    virtual void SetCurrentChannelMain(int channel, bool isForce) = 0;
    // The lines are made again, and nothing else changes.
    virtual void RereadChannel() = 0;
    virtual void SetChannelMarker(int channel, bool on) = 0;
    // Its lines are covered by something else, a panel or another page.
    virtual bool isContentHidden() const = 0;

    // The badge that counts what came while the list stayed.
    virtual void SetNewMessageNum(int num) = 0;
    virtual bool isContentTallerThanView() const = 0;

    virtual void LianXiRenAddRedPoint(int64_t actorId) = 0;
    virtual void OnRecentChatActorAdd() = 0;
    virtual void OnRecentChatActorSelected() = 0;
    virtual void OnRecentChatActorRefresh() = 0;
    // What one can do with a sender, beside his line.
    virtual void ExtenOpen3(int64_t actorId, const engine::Vec3& position, int serverID) = 0;

private:
    static inline engine::Ref<IChatWindow> instance_;
};

}  // namespace client
