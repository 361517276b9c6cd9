#include "engine/math/Matrix4.h"

namespace engine {

Matrix4 Matrix4::Translation(const Vec3& o) {
    return {{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, o.x, o.y, o.z, 1}};
}
Matrix4 Matrix4::Scaling(const Vec3& s) {
    return {{s.x, 0, 0, 0, 0, s.y, 0, 0, 0, 0, s.z, 0, 0, 0, 0, 1}};
}

Matrix4 Matrix4::TRS(const Vec3& p, const Quat& rotation, const Vec3& scale) {
    Vec3 x = rotation.right() * scale.x, y = rotation.up() * scale.y, z = rotation.forward() * scale.z;
    return {{x.x, x.y, x.z, 0, y.x, y.y, y.z, 0, z.x, z.y, z.z, 0, p.x, p.y, p.z, 1}};
}

Matrix4 Matrix4::Child(const Vec3& position, const Quat& rotation, const Vec3& scale) const {
    Matrix4 child;
    if (rotation.x == 0 && rotation.y == 0 && rotation.z == 0) {  // without rotation, as in most of the UI
        for (int row = 0; row < 4; ++row) {
            child.m[row] = m[row] * scale.x;
            child.m[4 + row] = m[4 + row] * scale.y;
            child.m[8 + row] = m[8 + row] * scale.z;
            child.m[12 + row] = m[row] * position.x + m[4 + row] * position.y + m[8 + row] * position.z + m[12 + row];
        }
        return child;
    }
    auto put = [&](int column, const Vec3& v) {  // the compiler computes four rows at once
        for (int row = 0; row < 4; ++row)
            child.m[column * 4 + row] = m[row] * v.x + m[4 + row] * v.y + m[8 + row] * v.z;
    };
    put(0, rotation.right() * scale.x);
    put(1, rotation.up() * scale.y);
    put(2, rotation.forward() * scale.z);
    put(3, position);
    for (int row = 0; row < 4; ++row) child.m[12 + row] += m[12 + row];
    return child;
}

Matrix4 Matrix4::View(const Vec3& position, const Quat& rotation) {
    Vec3 x = rotation.right(), y = rotation.up(), z = -rotation.forward();
    return {{x.x, y.x, z.x, 0, x.y, y.y, z.y, 0, x.z, y.z, z.z, 0, -Dot(x, position), -Dot(y, position),
             -Dot(z, position), 1}};
}

Matrix4 Matrix4::Perspective(float fieldOfView, float aspect, float n, float f) {
    float y = 1 / std::tan(fieldOfView * kDegToRad / 2);
    return {{y / aspect, 0, 0, 0, 0, y, 0, 0, 0, 0, (f + n) / (n - f), -1, 0, 0, 2 * f * n / (n - f), 0}};
}

Matrix4 Matrix4::Ortho(float l, float r, float b, float t, float n, float f) {
    return {{2 / (r - l), 0, 0, 0, 0, 2 / (t - b), 0, 0, 0, 0, 2 / (n - f), 0, (l + r) / (l - r), (b + t) / (b - t),
             (n + f) / (n - f), 1}};
}

Vec3 Matrix4::Point(const Vec3& p) const {
    return Vector(p) + position();
}

Vec3 Matrix4::Vector(const Vec3& v) const {
    return {m[0] * v.x + m[4] * v.y + m[8] * v.z, m[1] * v.x + m[5] * v.y + m[9] * v.z,
            m[2] * v.x + m[6] * v.y + m[10] * v.z};
}

Vec3 Matrix4::Project(const Vec3& p) const {
    return Point(p) / (m[3] * p.x + m[7] * p.y + m[11] * p.z + m[15]);
}

float Matrix4::determinant() const {
    float a = m[0] * m[5] - m[1] * m[4], b = m[0] * m[6] - m[2] * m[4], c = m[0] * m[7] - m[3] * m[4];
    float d = m[1] * m[6] - m[2] * m[5], e = m[1] * m[7] - m[3] * m[5], f = m[2] * m[7] - m[3] * m[6];
    float g = m[8] * m[13] - m[9] * m[12], h = m[8] * m[14] - m[10] * m[12], i = m[8] * m[15] - m[11] * m[12];
    float j = m[9] * m[14] - m[10] * m[13], k = m[9] * m[15] - m[11] * m[13], l = m[10] * m[15] - m[11] * m[14];
    return a * l - b * k + c * j + d * i - e * h + f * g;
}

// Inverts a matrix without depth as if its z axis stood at a right angle to the plane of x and y.
static Matrix4 InverseOfFlat(Matrix4 matrix) {
    auto& m = matrix.m;
    const Vec3 right = Vec3{m[0], m[1], m[2]}.normalized(), up = Vec3{m[4], m[5], m[6]}.normalized();
    const Vec3 normal = Cross(right, up).normalized();
    if (normal.sqrLength() < 0.5f) return {{}};
    m[8] = normal.x;
    m[9] = normal.y;
    m[10] = normal.z;
    if (matrix.determinant() == 0) return {{}};
    Matrix4 inverse = matrix.inverse();
    for (int column = 0; column < 4; ++column) inverse(2, column) = 0;
    return inverse;
}

Matrix4 Matrix4::inverse() const {
    // 2x2 minors of the upper and lower half, shared by all sixteen cofactors.
    float a = m[0] * m[5] - m[1] * m[4], b = m[0] * m[6] - m[2] * m[4], c = m[0] * m[7] - m[3] * m[4];
    float d = m[1] * m[6] - m[2] * m[5], e = m[1] * m[7] - m[3] * m[5], f = m[2] * m[7] - m[3] * m[6];
    float g = m[8] * m[13] - m[9] * m[12], h = m[8] * m[14] - m[10] * m[12], i = m[8] * m[15] - m[11] * m[12];
    float j = m[9] * m[14] - m[10] * m[13], k = m[9] * m[15] - m[11] * m[13], l = m[10] * m[15] - m[11] * m[14];
    float det = a * l - b * k + c * j + d * i - e * h + f * g;
    if (det == 0) return InverseOfFlat(*this);
    if (!std::isfinite(det)) return {{}};
    float s = 1 / det;
    return {{(m[5] * l - m[6] * k + m[7] * j) * s, (-m[1] * l + m[2] * k - m[3] * j) * s,
             (m[13] * f - m[14] * e + m[15] * d) * s, (-m[9] * f + m[10] * e - m[11] * d) * s,
             (-m[4] * l + m[6] * i - m[7] * h) * s, (m[0] * l - m[2] * i + m[3] * h) * s,
             (-m[12] * f + m[14] * c - m[15] * b) * s, (m[8] * f - m[10] * c + m[11] * b) * s,
             (m[4] * k - m[5] * i + m[7] * g) * s, (-m[0] * k + m[1] * i - m[3] * g) * s,
             (m[12] * e - m[13] * c + m[15] * a) * s, (-m[8] * e + m[9] * c - m[11] * a) * s,
             (-m[4] * j + m[5] * h - m[6] * g) * s, (m[0] * j - m[1] * h + m[2] * g) * s,
             (-m[12] * d + m[13] * b - m[14] * a) * s, (m[8] * d - m[9] * b + m[10] * a) * s}};
}

Matrix4 Matrix4::transposed() const {
    return {{m[0], m[4], m[8], m[12], m[1], m[5], m[9], m[13], m[2], m[6], m[10], m[14], m[3], m[7], m[11], m[15]}};
}

Vec3 Matrix4::scale() const {
    float x = Vec3{m[0], m[1], m[2]}.length();
    return {determinant() < 0 ? -x : x, Vec3{m[4], m[5], m[6]}.length(), Vec3{m[8], m[9], m[10]}.length()};
}

Quat Matrix4::rotation() const {
    Vec3 s = scale();
    if (s.x == 0 || s.y == 0 || s.z == 0) return Quat::identity;
    return Quat::FromAxes(Vec3{m[0], m[1], m[2]} / s.x, Vec3{m[4], m[5], m[6]} / s.y, Vec3{m[8], m[9], m[10]} / s.z);
}

Matrix4 operator*(const Matrix4& a, const Matrix4& b) {
    Matrix4 result;
    for (int column = 0; column < 4; ++column)
        for (int row = 0; row < 4; ++row)
            result(row, column) = a(row, 0) * b(0, column) + a(row, 1) * b(1, column) + a(row, 2) * b(2, column) +
                                  a(row, 3) * b(3, column);
    return result;
}

Vec4 operator*(const Matrix4& a, const Vec4& v) {
    const auto& m = a.m;
    return {m[0] * v.x + m[4] * v.y + m[8] * v.z + m[12] * v.w, m[1] * v.x + m[5] * v.y + m[9] * v.z + m[13] * v.w,
            m[2] * v.x + m[6] * v.y + m[10] * v.z + m[14] * v.w, m[3] * v.x + m[7] * v.y + m[11] * v.z + m[15] * v.w};
}

bool operator==(const Matrix4& a, const Matrix4& b) {
    for (int i = 0; i < 16; ++i)
        if (std::fabs(a.m[i] - b.m[i]) > 1e-5f) return false;
    return true;
}

}  // namespace engine
