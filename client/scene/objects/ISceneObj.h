// An object that a map shows and hides as a whole, and destroys when it has been hidden for a while.
#pragma once

namespace client {

class ISceneObj {
public:
    virtual void SetObjActive(bool active) = 0;
    virtual bool IsObjActive() const = 0;
    virtual void DestroyObj() = 0;
    // Seconds until it is destroyed after being hidden. Negative: the default time.
    virtual float hiddenLifetime() const { return -1; }

protected:
    ~ISceneObj() = default;
};

}  // namespace client
