// How an effect reaches the model that it is played on, to dissolve it or to let sparks fly from its surface.
#pragma once

#include "client/Common.h"

namespace engine {
class Renderer;
class Transform;
}  // namespace engine

namespace client {

class IAddonEnableData {
public:
    virtual ~IAddonEnableData() = default;
    // A named place on the model.
    virtual bool GetHardPoint(const std::string& name, Transform*& node, bool findAll, bool logError) = 0;
    virtual Renderer* targetMainRenderer() const = 0;
    // Before an effect changes its first material: the model keeps a copy that others change, too, so that nobody takes
    // the effect's look for the model's own. False: it doesn't.
    virtual bool MakeMaterialPrivate(const Renderer& renderer) { return false; }
};

// The effect.
class IAddonTarget {
public:
    virtual void SetAddonData(std::shared_ptr<IAddonEnableData> addonData) = 0;

protected:
    ~IAddonTarget() = default;
};

}  // namespace client
