// Adds simpler versions of a mesh, which are drawn at a distance (levels of detail).
//
//     MeshData oak = tree.Finish();
//     AddSimpler(oak, 0.08f);        // another mesh, whose surface differs from the first one by at most 8 cm
#pragma once

#include "engine/content/MeshData.h"

namespace sample {

// Adds a simpler version of the mesh, whose surface differs from the original by at most `error` metres. It is drawn
// from the distance at which such an error is hardly visible. Add smaller errors first.
void AddSimpler(engine::MeshData& mesh, float error);
// For skinned meshes of characters: adds two simpler versions.
void AddSimplerBody(engine::MeshData& mesh);

}  // namespace sample
