// A service that the `Looper` runs every frame, at its place in a fixed order.
#pragma once

namespace client {

class ILoopAble {
public:
    virtual ~ILoopAble() = default;
    virtual void OnStart() {}
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    virtual void OnFixedUpdate() {}
    virtual void OnDestroy() {}
};

}  // namespace client
