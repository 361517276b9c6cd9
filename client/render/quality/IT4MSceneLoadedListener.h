// A part of a map's scenery that is set up once after its scene has loaded: grass, batches, culled effects.
#pragma once

#include "client/Common.h"

namespace client {

class IT4MSceneLoadedListener {
public:
    virtual int loadOrder() const = 0;  // lower ones first
    virtual bool isOn() const { return true; }
    virtual void OnAfterSceneLoaded(bool isRuntimeScene) = 0;

    bool isAfterSceneLoaded = false;

protected:
    ~IT4MSceneLoadedListener() = default;
};

}  // namespace client
