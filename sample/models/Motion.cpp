#include "sample/models/Motion.h"

#include "engine/json/Records.h"
#include "sample/models/Models.h"

namespace sample {

Strong<AnimationClip> Move(float seconds, bool loop, const Parts& parts) {
    const int steps = int(std::ceil(seconds * 20));
    Strong<AnimationClip> made = MakeAsset<AnimationClip>();
    AnimationClip& clip = *made;
    clip.length = seconds;
    clip.loop = loop;
    for (auto& [path, poseAt] : parts) {
        BoneMotion& bone = clip.ChangeBones().emplace_back();
        bone.path = path;
        for (int step = 0; step <= steps; ++step) {
            const float share = float(step) / float(steps);
            const Pose pose = poseAt(share);
            for (auto* times : {&bone.position.times, &bone.rotation.times, &bone.scale.times})
                times->push_back(share * seconds);
            bone.position.values.push_back(pose.place);
            bone.rotation.values.push_back(Quat::Euler(pose.turn));
            bone.scale.values.push_back(pose.scale);
        }
    }
    return made;
}

void WriteClip(const fs::path& path, const AnimationClip& clip) {
    WriteGenerated(path, fmt::format("{{\"engine.AnimationClip\": {}}}", WriteJson(clip)));
}

}  // namespace sample
