// A 4x4 matrix, and the one convention for all matrices of the project:
//
//   - Vectors are columns: `matrix * v`, and `a * b` applies b first.
//   - Memory goes column by column, so `data()` uploads to OpenGL as it stands (transpose = false).
//   - World and objects are left-handed, y up, z forward. `View` mirrors z, so eye space is OpenGL's: right-handed,
//     looking along -z, and the projections are OpenGL's own (depth -1 to 1).
//   - Seen from their front, triangles run clockwise: glFrontFace(GL_CW).
#pragma once

#include "engine/math/Quat.h"

namespace engine {

struct Matrix4 {
    std::array<float, 16> m{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

    static const Matrix4 identity;

    static Matrix4 Translation(const Vec3& offset);
    static Matrix4 Scaling(const Vec3& scale);
    // Scale, then rotate, then move.
    static Matrix4 TRS(const Vec3& position, const Quat& rotation, const Vec3& scale);
    // Returns this matrix times TRS: the matrix of a child. Only for matrices without perspective.
    Matrix4 Child(const Vec3& position, const Quat& rotation, const Vec3& scale) const;
    // From world to eye space, for a camera at this position.
    static Matrix4 View(const Vec3& position, const Quat& rotation);
    // Eye space to clip space. `fieldOfView` is the height of the view in degrees, `aspect` its width / height.
    static Matrix4 Perspective(float fieldOfView, float aspect, float nearPlane, float farPlane);
    static Matrix4 Ortho(float left, float right, float bottom, float top, float nearPlane, float farPlane);

    float& operator()(int row, int column) { return m[column * 4 + row]; }
    float operator()(int row, int column) const { return m[column * 4 + row]; }
    const float* data() const { return m.data(); }

    // Transforms a point: scales, rotates and moves it. Only for matrices without perspective.
    Vec3 Point(const Vec3& p) const;
    // Transforms a difference between points: scales and rotates it, but doesn't move it.
    Vec3 Vector(const Vec3& v) const;
    // Transforms a point by a projection, and divides it by its w.
    Vec3 Project(const Vec3& p) const;

    float determinant() const;
    // Returns the inverse, or a matrix of zeros if there is none. If the matrix scales z to 0, as those of UI elements
    // may, the inverse returns points of the plane z = 0.
    Matrix4 inverse() const;
    Matrix4 transposed() const;

    // The parts of a matrix made by TRS.
    Vec3 position() const { return {m[12], m[13], m[14]}; }
    Quat rotation() const;
    Vec3 scale() const;
};
BOOST_DESCRIBE_STRUCT(Matrix4, (), (m))

inline const Matrix4 Matrix4::identity{};

Matrix4 operator*(const Matrix4& a, const Matrix4& b);
Vec4 operator*(const Matrix4& a, const Vec4& v);
bool operator==(const Matrix4& a, const Matrix4& b);

}  // namespace engine
