// Models as they look from farther away.
//
//     MeshData oak = tree.Finish();
//     AddSimpler(oak, 0.08f);        // another mesh, whose surface lies at most 8 cm from where it was
#pragma once

#include "engine/content/MeshData.h"

namespace sample {

// It is shown where such an error is too small to be seen. The larger ones come later.
void AddSimpler(engine::MeshData& mesh, float error);
// Somebody, or a part of him.
void AddSimplerBody(engine::MeshData& mesh);

}  // namespace sample
