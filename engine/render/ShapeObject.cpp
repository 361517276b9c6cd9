/*
 * Assembles an object from a built-in mesh, a collider of the same shape and a renderer with the
 * plain material; mesh and material are shared, so changing either through one shape affects the
 * others.
 */
#include "engine/render/ShapeObject.h"

#include "engine/physics/Collider.h"
#include "engine/render/BuiltInShaders.h"
#include "engine/render/Renderer.h"

namespace engine {

SceneObject& CreateShape(ShapeKind kind) {
    // Kinds other than Sphere and Capsule become a cube, here and in the choice of collider.
    Mesh& mesh = kind == ShapeKind::Sphere    ? Mesh::sphere()
                 : kind == ShapeKind::Capsule ? Mesh::capsule()
                                              : Mesh::cube();
    SceneObject& object = SceneObject::Create(mesh.name());
    if (kind == ShapeKind::Sphere)
        object.AddComponent<SphereCollider>();
    else if (kind == ShapeKind::Capsule)
        object.AddComponent<CapsuleCollider>();
    else
        object.AddComponent<BoxCollider>();
    MeshRenderer& renderer = object.AddComponent<MeshRenderer>();
    renderer.SetMesh(&mesh);
    renderer.SetSharedMaterial(&BuiltInShaders::plainMaterial());
    return object;
}

}  // namespace engine
