#include "engine/animation/ClipFile.h"

#include "engine/content/TreeReader.h"
#include "engine/files/BinaryReader.h"
#include "engine/files/BinaryWriter.h"

namespace engine {
namespace {

template <class Bone, class Visit>
void ForEachList(Bone& bone, Visit visit) {
    const auto visitBoth = [&](auto& track) {
        visit(track.times);
        visit(track.values);
    };
    visitBoth(bone.position);
    visitBoth(bone.rotation);
    visitBoth(bone.scale);
}

// Reads the bones on any thread, and leaves the text for `MakeClip`.
void PrepareClip(AssetFile& file) {
    BinaryReader in(file.bytes, file.name);
    const ByteView text = in.ReadBytes(in.ReadCount(1));
    constexpr size_t emptyBone = 1 + 6 * sizeof(int32_t);
    std::vector<BoneMotion> bones(in.ReadCount(emptyBone));
    for (BoneMotion& bone : bones) {
        bone.path = in.ReadText();
        ForEachList(bone, [&](auto& list) { in.ReadList(list); });
    }
    file.prepared = std::move(bones);
    file.bytes = Bytes(text.begin(), text.end());
}

Strong<AnimationClip> MakeClip(AssetFile& file) {
    const Strong<Asset> asset = ReadDataAsset(file);
    Strong<AnimationClip> clip = dynamic_cast<AnimationClip*>(asset.get());
    if (clip) clip->ChangeBones() = std::move(std::any_cast<std::vector<BoneMotion>&>(file.prepared));
    return clip;
}

}  // namespace

Bytes WriteClip(AnimationClip& clip) {
    std::vector<BoneMotion> bones = std::exchange(clip.ChangeBones(), {});
    const std::string text = fmt::format(R"({{"engine.AnimationClip": {}}})", WriteJson(clip));
    BinaryWriter out;
    out.Write<int32_t>(int32_t(text.size()));
    out.WriteBytes(AsBytes(text));
    out.Write<int32_t>(int32_t(bones.size()));
    for (const BoneMotion& bone : bones) {
        out.WriteText(bone.path);
        ForEachList(bone, [&](auto& list) { out.WriteList(list); });
    }
    clip.ChangeBones() = std::move(bones);
    return out.Take();
}

void AddClipKind() {
    AssetKinds::Add<AnimationClip>("clip", PrepareClip, MakeClip);
}

}  // namespace engine
