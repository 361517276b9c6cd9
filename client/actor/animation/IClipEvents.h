// Implemented by the component beside an animator that handles the events of animation clips. The actor tells it the
// kind of entity the model belongs to.
#pragma once

namespace client {

class IClipEvents {
public:
    virtual void SetEntityType(int entityType) = 0;

protected:
    ~IClipEvents() = default;
};

}  // namespace client
