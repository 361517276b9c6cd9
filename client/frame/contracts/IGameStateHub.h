// The hub of the game's states as those below it see it. It tells everybody who has registered there.
//
//     IGameStateHub::Instance().LeaveSceneMap(true);
#pragma once

#include "client/Common.h"
#include "engine/core/Object.h"

namespace client {

class IGameStateHub {
public:
    virtual ~IGameStateHub() = default;
    // Without a hub nobody hears.
    static IGameStateHub& Instance() {
        static IGameStateHub nobody;
        IGameStateHub* hub = hub_.get();
        return hub ? *hub : nobody;
    }
    static void Provide(IGameStateHub* hub) { hub_ = hub; }

    virtual void ChangeMode(const std::string& newModeName) {}
    virtual void EnterSceneMap(bool param) {}
    virtual void LeaveSceneMap(bool param) {}
    virtual void OnSceneLoadStart() {}
    virtual void OnSceneLoadFinish() {}

private:
    static inline Ref<IGameStateHub> hub_;
};

}  // namespace client
