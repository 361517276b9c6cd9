// The engine's tag names, and meshes for quads.
#pragma once

#include "client/Common.h"
#include "engine/render/Mesh.h"

namespace client {

class KilnUtility {
public:
    static constexpr const char* TAG_Player = "Player";
    static constexpr const char* TAG_Untagged = "Untagged";
    static constexpr float MSEC_TO_SEC = 0.001f;

    // A white quad of size 1 around the origin, optimised for frequent updates. Vertex order: upper left, upper right,
    // lower left, lower right.
    static Strong<Mesh> CreateQuad() {
        Strong<Mesh> mesh = MakeAsset<Mesh>();
        mesh->SetName("ScriptedMesh");
        mesh->MarkDynamic();
        mesh->SetPositions({{-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {-0.5f, -0.5f, 0}, {0.5f, -0.5f, 0}});
        mesh->SetTriangles({0, 1, 2, 2, 1, 3});
        mesh->SetColors(std::vector<Color>(4, Color::white));
        return mesh;
    }
    // Creates the same quad as CreateQuad, with three sets of texture coordinates, each covering the whole texture.
    static Strong<Mesh> CreateQuad_UV3() {
        Strong<Mesh> mesh = CreateQuad();
        for (int set = 0; set < 3; ++set) mesh->SetUvs(set, {{0, 1}, {1, 1}, {0, 0}, {1, 0}});
        return mesh;
    }
};

}  // namespace client
