// What draws grass and what culls it know of each other.
#pragma once

#include "client/Common.h"

namespace engine {
class Camera;
}

namespace client {

class GrassTrunkData;

class IGrassSystem {
public:
    virtual void SetDirty() = 0;  // something changed: it has to be gathered anew
    virtual void ClearBuffer() = 0;
    virtual void AddBuffer(const GrassTrunkData& data) = 0;  // a clump that is seen
    virtual void Render() = 0;
    virtual bool drawsEachFrame() const = 0;  // nothing repeats what it draws

protected:
    ~IGrassSystem() = default;
};

class ICullingGroupSystem {
public:
    // It moves the clumps' visibility and bands, and asks `owner` to gather them.
    virtual void SetGrassTrunkData(std::vector<GrassTrunkData>& data, IGrassSystem& owner) = 0;
    virtual void SetCullingGroupBoundingDistances(const std::vector<float>& distances) = 0;
    virtual void SetCullingCamera(Camera* camera) = 0;  // none: nothing changes
    virtual int boundingSphereCount() const = 0;

protected:
    ~ICullingGroupSystem() = default;
};

}  // namespace client
