// Beside an animator sits who carries out what its clips tell about their creature. The actor says whose model it is.
#pragma once

namespace client {

class IClipEvents {
public:
    virtual void SetEntityType(int entityType) = 0;

protected:
    ~IClipEvents() = default;
};

}  // namespace client
