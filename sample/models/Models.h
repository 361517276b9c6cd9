// What the sample world is made of, as files for the packer.
#pragma once

#include "engine/animation/AnimationClip.h"
#include "engine/content/MeshData.h"
#include "engine/files/Files.h"

namespace sample {

// Rings and marks on the ground, where their bundle lies below `target`.
void WriteMarkers(const engine::fs::path& target);
// `scene` tells what stands where.
std::vector<std::pair<std::string, engine::MeshData>> VillageMeshes(const std::string& scene);
// What one walks on, below `target`.
void WriteVillageSteps(const engine::fs::path& target);
void WriteMeadowSteps(const engine::fs::path& target);
// The meadow's scene and data with all that grows there, and its meshes by their files.
std::string MeadowScene(const std::string& scene);
std::string MeadowData(const std::string& data);
engine::Bytes MeadowGrass();                         // as the drawing of grass reads it
engine::Strong<engine::AnimationClip> MeadowRide();  // the train's round
std::vector<std::pair<std::string, engine::MeshData>> MeadowMeshes(const std::string& scene);
// Bodies, what they carry, and their movements, each where its bundle lies below `target`.
void WritePeople(const engine::fs::path& target);
void WriteBeasts(const engine::fs::path& target);
// Behind the first windows.
void WriteDusk(const engine::fs::path& target);
// Frames and icons of the windows.
void WriteIcons(const engine::fs::path& target);
// A scene of the content sources from above as a PNG file, `side` metres from the world's origin on both ways.
engine::Bytes MapPicture(const engine::fs::path& content, const std::string& bundle, const std::string& scene,
                         int side);
// Signs on maps and icons, each where its bundle lies below `target`.
void WriteSigns(const engine::fs::path& target);
void WriteLoot(const engine::fs::path& target);
// Of the hero's skills.
void WriteSkillIcons(const engine::fs::path& target);
// The chat's moving faces.
void WriteEmoticons(const engine::fs::path& target);
// As WAV files.
std::vector<std::pair<std::string, engine::Bytes>> Sounds();

}  // namespace sample
