// How effects fly, by names that skills and scripts know: paths of a volley, followers, beams.
//
//     if (const EffectBallisticsConfig* arrow = EffectBallisticsManager::Instance().Find("arrow")) ...
//
// Each is an asset of "ballistics.ab" (tools/packing/FlightSource.h), read once at start-up.
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/core/OrderedMap.h"
#include "engine/files/Bytes.h"
#include "engine/math/Vec.h"
#include "engine/tween/Ease.h"

namespace client {

// Others are paths, too.
enum class ePathType : uint8_t {
    Scale = 0,
    Cull = 1,
    Attach = 2,
    Line = 3,
    LinkSrcOnly = 4,
    LinkDstOnly = 5,
    Link = 6
};
BOOST_DESCRIBE_ENUM(ePathType, Scale, Cull, Attach, Line, LinkSrcOnly, LinkDstOnly, Link)

struct EffectBallisticsPoint {
    Vec3 offset;       // forward is the way from start to end
    float weight = 0;  // how far along that way, 0 to 1
};
BOOST_DESCRIBE_STRUCT(EffectBallisticsPoint, (), (offset, weight))

struct EffectBallisticsPath {
    std::vector<EffectBallisticsPoint> Points;
    int PathType = 0;  // 0 straight, 1 through the points, 2 Bezier
    int EaseFunc = 1;  // 0: a follower without delay
    float TraceT = 0;  // share of the way before it homes; 0 means half
    bool IsRotated = true;
    int AnimationID = 0;
};
BOOST_DESCRIBE_STRUCT(EffectBallisticsPath, (), (Points, PathType, EaseFunc, TraceT, IsRotated, AnimationID))

struct EffectBallisticsConfig {
    std::vector<EffectBallisticsPath> Paths;
    float ZMaxLength = 0;  // followers: seconds that they trail behind
    float ZMinLength = 0;  // paths: shorter ways are straight. Followers: degrees a second
    float TraceT = 0;
    ePathType PathType = ePathType::Scale;
    int ExtraFlag = 0;  // of beams, see below

    bool addMassYOffsetToSrc() const { return ExtraFlag & 1; }
    bool addMassYOffsetToDst() const { return ExtraFlag & 2; }
    bool addPosOffsetToSrc() const { return ExtraFlag & 4; }
    bool addPosOffsetToDst() const { return ExtraFlag & 8; }

    // An index beyond the paths takes any of them. Throws when there are none.
    const EffectBallisticsPath& Path(int index) const;

    // Throws for damaged bytes.
    static EffectBallisticsConfig Load(std::span<const uint8_t> bytes);
    Bytes Save() const;
};
BOOST_DESCRIBE_STRUCT(EffectBallisticsConfig, (), (Paths, ZMaxLength, ZMinLength, TraceT, PathType, ExtraFlag))

class EffectBallisticsManager : public Singleton<EffectBallisticsManager> {
public:
    static constexpr const char* bundleName = "ballistics.ab";
    void Init();
    static bool IsLoadedFinish() { return s_isLoadFinish; }
    const EffectBallisticsConfig* Find(const std::string& name) const { return BallisticsDict.Find(name); }
    void Add(const std::string& name, std::span<const uint8_t> bytes);

private:
    OrderedMap<std::string, EffectBallisticsConfig> BallisticsDict;
    static inline bool s_isLoadFinish = false;
};

}  // namespace client
