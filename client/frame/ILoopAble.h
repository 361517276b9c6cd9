// A service that `Looper` calls every frame, in a fixed order.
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
