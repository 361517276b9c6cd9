// What the sample world is made of, as files for the packer.
#pragma once

#include "engine/content/MeshData.h"
#include "engine/files/Files.h"

namespace sample {

std::vector<std::pair<std::string, engine::MeshData>> VillageMeshes();

}  // namespace sample
