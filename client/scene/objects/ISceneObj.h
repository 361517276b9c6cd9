// Something that a map shows and hides as a whole, and gives up when nobody has needed it for a while.
#pragma once

namespace client {

class ISceneObj {
public:
    virtual void SetObjActive(bool active) = 0;
    virtual bool IsObjActive() const = 0;
    virtual void DestroyObj() = 0;
    // Seconds that it is kept while hidden; below 0 as long as others.
    virtual float hiddenLifetime() const { return -1; }

protected:
    ~ISceneObj() = default;
};

}  // namespace client
