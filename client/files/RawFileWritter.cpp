#include "client/files/RawFileWritter.h"

#include "engine/core/Transform.h"

namespace client {

void RawFileWritter::Write(RawFile& file, const Vec2& input) {
    for (float value : {input.x, input.y}) file.WriteFloat(value);
}

void RawFileWritter::Write(RawFile& file, const Vec3& input) {
    for (float value : {input.x, input.y, input.z}) file.WriteFloat(value);
}

void RawFileWritter::Write(RawFile& file, const Vec4& input) {
    for (float value : {input.x, input.y, input.z, input.w}) file.WriteFloat(value);
}

void RawFileWritter::Write(RawFile& file, const Quat& input) {
    Vec3 degrees = input.euler();
    for (float angle : {degrees.x, degrees.y, degrees.z}) {
        // Angles just below 0 are rounding errors and stay as they are.
        if (angle < -0.005729578f)
            angle += 360;
        else if (angle > 359.99426f)
            angle -= 360;
        file.WriteFloat(angle);
    }
}

void RawFileWritter::Write(RawFile& file, const Transform& trans) {
    Write(file, trans.localPosition());
    Write(file, trans.localRotation());
    Write(file, trans.localScale());
}

}  // namespace client
