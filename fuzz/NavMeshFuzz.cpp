/*
 * Reads a mesh, looks up polygons near its origin and 9 units further in x and z, changes the mesh
 * with a hole at the first point and then searches a path between the two.
 */
#include "engine/core/Errors.h"
#include "engine/navigation/WalkMesh.h"

// A navigation mesh that can be read must also be safe to search.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using namespace engine;
    try {
        const NavMeshData read = NavMeshData::Read({data, size});
        WalkMesh mesh(read);
        const float reach[] = {100, 100, 100};
        Vec3 from, to;
        dtQueryFilter filter;
        const dtPolyRef start = mesh.Nearest(read.origin, reach, filter, from),
                        end = mesh.Nearest(read.origin + Vec3{9, 0, 9}, reach, filter, to);
        const WalkHole hole{from, Vec3::one, 30};
        mesh.NoteChange(hole);
        mesh.Settle({&hole, 1});
        static std::array<dtPolyRef, maxPolygons> path;
        int count = 0;
        // A reference of 0 means that no polygon was near the point.
        if (start && end) mesh.query().findPath(start, end, &from.x, &to.x, &filter, path.data(), &count, maxPolygons);
    } catch (const Failure&) {
    }
    return 0;
}
