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
    // Call this before changing the renderer's first material: it gives the model a private copy, which other effects
    // change, too, so that nobody mistakes the effect's appearance for the model's own. Returns false if the renderer
    // doesn't show that copy.
    virtual bool MakeMaterialPrivate(const Renderer& renderer) { return false; }
};

// Implemented by effects.
class IAddonTarget {
public:
    virtual void SetAddonData(std::shared_ptr<IAddonEnableData> addonData) = 0;

protected:
    ~IAddonTarget() = default;
};

}  // namespace client
