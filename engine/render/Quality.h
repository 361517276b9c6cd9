// How much the machine can take, as levels with names.
//
//     Quality::SetLevel(2);
//     if (Quality::level() >= 1) PlayRichEffects();
#pragma once

#include "engine/core/Claimed.h"
#include "engine/render/SkinnedMeshRenderer.h"

namespace engine {

struct QualityLevel {
    std::string name;
    int antiAliasing = 0;  // samples: 0, 2, 4, 8
    Claimed<SkinQuality> skinWeights = SkinQuality::Bone4;
    int textureLimit = 0;  // halvings
    int vSyncCount = 1;
    bool anisotropicFiltering = true, softParticles = false;
    int shadows = 2;  // 0 none, 1 hard, 2 soft
    int shadowResolution = 1;
    float shadowDistance = 40, shadowNearPlaneOffset = 2, lodBias = 1;
    bool billboardsFaceCameraPosition = false;  // else they lie parallel to the picture
    // Kept for who asks; textures are always whole.
    bool streamingMipmapsActive = false;
    float streamingMipmapsMemoryBudget = 512;  // megabytes
};
BOOST_DESCRIBE_STRUCT(QualityLevel, (),
                      (name, antiAliasing, skinWeights, textureLimit, vSyncCount, anisotropicFiltering, softParticles,
                       shadows, shadowResolution, shadowDistance, shadowNearPlaneOffset, lodBias,
                       billboardsFaceCameraPosition, streamingMipmapsActive, streamingMipmapsMemoryBudget))

class Quality {
public:
    static std::vector<std::string> names();
    static int level();
    // Held within what there is. Brings back the level's own values.
    static void SetLevel(int level);
    // What applies now; may be changed one by one.
    static QualityLevel& current();
    // What a level begins with.
    static void SetBones(int level, SkinQuality bones);
};

// Says which camera decides the textures that are streamed in.
class StreamingController : public Component {
public:
    float streamingMipmapBias = 0;
    BOOST_DESCRIBE_CLASS(StreamingController, (Component), (streamingMipmapBias), (), ())
};

struct FrameTiming {
    double cpu = 0, gpu = 0;  // milliseconds
};

// Asked for by games that shrink their picture under load. This device takes no timings and always draws in full size,
// but remembers what was set.
struct DynamicResolution {
    static inline bool isSupported = false;
    static inline float widthScale = 1, heightScale = 1;
    static inline std::vector<FrameTiming> timings;  // the latest first
};

}  // namespace engine
