// A device that measures how long its calls take, and counts draw calls and triangles. Without a graphics card the time
// is that of rendering in software, and with a window it includes the wait for the display: neither is the program's
// own work.
//
//     TimedDevice device(Device::ForWindow(window));
//     const double before = device.seconds();
//     world.Frame(0.02f);
//     const double drawing = device.seconds() - before;
#pragma once

#include "engine/core/Time.h"
#include "engine/device/Device.h"

namespace sample {

using namespace engine;

// Wraps another device and passes each call on to it, so the engine can draw through it as through
// the device inside. Calls that do work go through Timed, which adds their duration to one sum;
// Draw also counts. Readers take the totals before and after a stretch of work and subtract, as
// the totals are not reset.
class TimedDevice : public Device {
    template <class Call>
    auto Timed(const Call& call) {
        // The destructor adds the time, so it runs after the call has produced its result. That
        // lets one helper serve calls with and without a return value, and a call that throws is
        // counted too.
        struct Span {
            double& sum;
            const double begin = Time::realTime();
            ~Span() { sum += Time::realTime() - begin; }
        } span{seconds_};
        return call();
    }

public:
    // Takes over the device, which lives as long as this wrapper.
    explicit TimedDevice(std::unique_ptr<Device> device) : device_(std::move(device)) {}
    // Totals since the device was created.
    double seconds() const { return seconds_; }
    int64_t drawCalls() const { return drawCalls_; }
    int64_t triangles() const { return triangles_; }

    // These four questions are passed on without being timed, so their duration stays in the
    // caller's share.
    std::string interfaceName() const override { return device_->interfaceName(); }
    int width() const override { return device_->width(); }
    int height() const override { return device_->height(); }
    bool Supports(PixelFormat format, bool asTarget) const override { return device_->Supports(format, asTarget); }

    GpuId MakeTexture(const TextureForm& form, std::span<const uint8_t> pixels) override {
        return Timed([&] { return device_->MakeTexture(form, pixels); });
    }
    void WriteTexture(GpuId texture, const PixelRect& part, std::span<const uint8_t> pixels) override {
        Timed([&] { device_->WriteTexture(texture, part, pixels); });
    }
    void SetSampling(GpuId texture, const TextureSampling& sampling) override {
        Timed([&] { device_->SetSampling(texture, sampling); });
    }
    void RefreshMipmaps(GpuId texture) override {
        Timed([&] { device_->RefreshMipmaps(texture); });
    }
    GpuId MakeGeometry() override {
        return Timed([&] { return device_->MakeGeometry(); });
    }
    void WriteGeometry(GpuId geometry, const GeometryData& data) override {
        Timed([&] { device_->WriteGeometry(geometry, data); });
    }
    // The text in problem is filled in by the inner device, since the reference is handed straight
    // through.
    GpuId MakeProgram(const ProgramSource& source, std::string& problem) override {
        return Timed([&] { return device_->MakeProgram(source, problem); });
    }
    void FreeTexture(GpuId texture) override {
        Timed([&] { device_->FreeTexture(texture); });
    }
    void FreeGeometry(GpuId geometry) override {
        Timed([&] { device_->FreeGeometry(geometry); });
    }
    void FreeProgram(GpuId program) override {
        Timed([&] { device_->FreeProgram(program); });
    }
    void SetTarget(GpuId texture, const PixelRect& viewport) override {
        Timed([&] { device_->SetTarget(texture, viewport); });
    }
    void Forget(GpuId texture, bool color, bool depth) override {
        Timed([&] { device_->Forget(texture, color, depth); });
    }
    void CopyDepth(GpuId target, GpuId depth) override {
        Timed([&] { device_->CopyDepth(target, depth); });
    }
    void Clear(const Color* color, bool depth) override {
        Timed([&] { device_->Clear(color, depth); });
    }
    void SetFrame(std::span<const Vec4> values) override {
        Timed([&] { device_->SetFrame(values); });
    }
    // Counts first, outside the measured span, then draws. Each call adds one to the draw calls,
    // whatever its topology, but triangles are added for triangle lists alone.
    void Draw(const DrawCall& call) override {
        ++drawCalls_;
        // Three indices make a triangle, and each instance repeats them: 36 indices with 10
        // instances add 12 * 10 = 120. A call without instances still draws once, hence the
        // minimum of 1.
        if (call.topology == Topology::Triangles)
            triangles_ += int64_t(call.indexCount / 3) * std::max<int64_t>(1, std::ssize(call.instances));
        Timed([&] { device_->Draw(call); });
    }
    std::vector<uint8_t> ReadPixels(GpuId texture, const PixelRect& part) override {
        return Timed([&] { return device_->ReadPixels(texture, part); });
    }
    void Present(GpuId texture) override {
        Timed([&] { device_->Present(texture); });
    }

private:
    // Being a const unique_ptr, it also keeps the wrapper from being copied or moved, so a
    // reference to the wrapper, such as the one in Times, isn't left behind by a move.
    const std::unique_ptr<Device> device_;
    // Grows with each timed call. Times subtracts it from the clock, so a new method that skips
    // Timed would have its duration charged to the phase that calls it.
    double seconds_ = 0;
    int64_t drawCalls_ = 0, triangles_ = 0;
};

}  // namespace sample
