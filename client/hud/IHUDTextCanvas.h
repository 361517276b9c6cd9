// The canvas of the texts that fly up over creatures: damage, healing, "missed".
#pragma once

#include "client/Common.h"
#include "engine/core/Object.h"
#include "engine/math/Vec.h"

namespace client {

class IHUDTextCanvas {
public:
    // Shows a text at a world position and lets it drift along `direction`. Texts are queued; one starts in each frame.
    virtual void SpawnSpriteText(int which, const Vec3& position, const std::string& text, const Vec3& direction,
                                 int parentIndex) = 0;

    // Returns the canvas, or null while there is no interface.
    static IHUDTextCanvas* Instance() { return instance_.get(); }
    static void SetInstance(IHUDTextCanvas* canvas) { instance_ = canvas; }

protected:
    ~IHUDTextCanvas() = default;

private:
    static inline Ref<IHUDTextCanvas> instance_;
};

}  // namespace client
