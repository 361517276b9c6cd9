// The interface through which an effect reaches the model it is played on, for example to dissolve it or to emit
// particles from its surface.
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
    // Finds a named attachment point of the model.
    virtual bool GetHardPoint(const std::string& name, Transform*& node, bool findAll, bool logError) = 0;
    virtual Renderer* targetMainRenderer() const = 0;
    // Gives the renderer private copies of its materials, which all effects on the model share. Call this before
    // changing the first material; otherwise other effects would take the change for the model's normal appearance.
    // Returns false if the renderer doesn't use the copies, because other code has given it another material.
    virtual bool MakeMaterialPrivate(const Renderer& renderer) { return false; }
};

// Implemented by effects. Gives them access to the model that they are played on.
class IAddonTarget {
public:
    virtual void SetAddonData(std::shared_ptr<IAddonEnableData> addonData) = 0;

protected:
    ~IAddonTarget() = default;
};

}  // namespace client
