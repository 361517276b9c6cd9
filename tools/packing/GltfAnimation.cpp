#include "tools/packing/GltfAnimation.h"

#include "tools/packing/GltfMotion.h"
#include "tools/packing/GltfSpace.h"

namespace packing {

using namespace engine;
namespace json = boost::json;

namespace {

// Reads one channel of an animation: the position, rotation or scale of one node. `places` contains the indices of the
// nodes in the clip's list of bones.
void ReadChannel(const GltfFile& file, const json::object& channel, const json::array& samplers,
                 const std::function<std::string(int64_t)>& pathOf, AnimationClip& clip,
                 std::map<int64_t, size_t>& places) {
    const json::object* target = ObjectOf(channel, "target");
    int64_t node = target ? IntOf(*target, "node") : -1, sampler = IntOf(channel, "sampler");
    std::string what = target ? TextOf(*target, "path") : "";
    if (node < 0 || (what != "translation" && what != "rotation" && what != "scale")) return;
    if (size_t(node) >= file.List("nodes").size() || sampler < 0 || size_t(sampler) >= samplers.size() ||
        !samplers[size_t(sampler)].is_object())
        file.Fail("an animation refers to a node or sampler that doesn't exist");
    auto [place, isNew] = places.emplace(node, clip.bones().size());
    if (isNew) clip.ChangeBones().push_back({pathOf(node), {}, {}, {}});
    BoneMotion& bone = clip.ChangeBones()[place->second];
    GltfMotion motion = GltfMotion::Read(file, samplers[size_t(sampler)].get_object(), what == "rotation" ? 4 : 3);
    if (!motion.times.empty()) clip.length = std::max(clip.length, motion.times.back());
    motion.ShortenIfStill();
    if (what == "rotation") {
        bone.rotation = {motion.times, Group<Quat>(motion.values)};
        for (Quat& each : bone.rotation.values) each = Turned(each);
    } else if (what == "scale") {
        bone.scale = {motion.times, Group<Vec3>(motion.values)};
    } else {
        bone.position = {motion.times, Group<Vec3>(motion.values)};
        for (Vec3& each : bone.position.values) each = Turned(each);
    }
}

// Moves a clip to the time 0. Modelling programs write the times of their own timeline, whose first frame may be 1 or
// 200, and the animation would stand still until then.
void BeginAtZero(AnimationClip& clip) {
    std::vector<std::vector<float>*> all;
    for (BoneMotion& bone : clip.ChangeBones())
        for (std::vector<float>* times : {&bone.position.times, &bone.rotation.times, &bone.scale.times})
            if (!times->empty()) all.push_back(times);
    float start = clip.length;
    for (const std::vector<float>* times : all) start = std::min(start, times->front());
    for (std::vector<float>* times : all)
        for (float& time : *times) time -= start;
    clip.length -= start;
}

// Returns whether a clip only moves things to another place, such as a sliding door. If anything turns or changes its
// size, too, the clip may be a walk that moves forward.
bool SlidesAway(const AnimationClip& clip) {
    float farthest = 0, end = 0;
    for (const BoneMotion& bone : clip.bones()) {
        if (bone.rotation.times.size() > 1 || bone.scale.times.size() > 1) return false;
        const std::vector<Vec3>& places = bone.position.values;
        for (const Vec3& place : places) farthest = std::max(farthest, Distance(place, places.front()));
        if (!places.empty()) end = std::max(end, Distance(places.back(), places.front()));
    }
    return end > farthest / 2;
}

// Returns whether a clip can be repeated, such as a walk. A fall ends in another pose than it begins with, and what
// melts or bursts in another size.
bool EndsAsItBegins(const AnimationClip& clip) {
    return !SlidesAway(clip) && std::ranges::all_of(clip.bones(), [](const BoneMotion& bone) {
        const std::vector<Vec3>& sizes = bone.scale.values;
        return (bone.rotation.empty() || Angle(bone.rotation.values.front(), bone.rotation.values.back()) < 50) &&
               (sizes.empty() || (sizes.back() - sizes.front()).length() <= sizes.front().length() / 4);
    });
}

}  // namespace

void ReadGltfAnimation(const GltfFile& file, const json::object& animation,
                       const std::function<std::string(int64_t node)>& pathOf, AnimationClip& clip) {
    const json::array *channels = ArrayOf(animation, "channels"), *samplers = ArrayOf(animation, "samplers");
    std::map<int64_t, size_t> places;
    for (size_t i = 0; channels && samplers && i < channels->size(); ++i)
        if (const json::object* channel = (*channels)[i].if_object())
            ReadChannel(file, *channel, *samplers, pathOf, clip, places);
    BeginAtZero(clip);
    const json::object* extras = ObjectOf(animation, "extras");
    const json::value* loop = extras ? extras->if_contains("loop") : nullptr;
    // Blender writes check boxes as numbers.
    clip.loop = loop ? *loop != json::value(false) && *loop != json::value(0) : EndsAsItBegins(clip);
}

}  // namespace packing
