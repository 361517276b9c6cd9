// Forwards to another device and counts its draw calls, textures and triangles.
//
//     auto* device = new CountingDevice(Device::OffScreen(1280, 720));
//     Render::DrawFrame();
//     EXPECT_LT(std::exchange(device->calls, 0), 300);
#pragma once

#include "engine/device/Device.h"

namespace engine {

class CountingDevice : public Device {
public:
    explicit CountingDevice(std::unique_ptr<Device> inner) : inner_(std::move(inner)) {}

    int calls = 0, textures = 0;
    int64_t triangles = 0;
    std::vector<std::string> programs;  // fragment shader source of each program

    std::string interfaceName() const override { return inner_->interfaceName(); }
    int width() const override { return inner_->width(); }
    int height() const override { return inner_->height(); }
    bool Supports(PixelFormat format, bool asTarget) const override { return inner_->Supports(format, asTarget); }
    GpuId MakeTexture(const TextureForm& form, std::span<const uint8_t> pixels) override {
        ++textures;
        return inner_->MakeTexture(form, pixels);
    }
    void WriteTexture(GpuId texture, const PixelRect& part, std::span<const uint8_t> pixels) override {
        inner_->WriteTexture(texture, part, pixels);
    }
    void SetSampling(GpuId texture, const TextureSampling& sampling) override {
        inner_->SetSampling(texture, sampling);
    }
    void RefreshMipmaps(GpuId texture) override { inner_->RefreshMipmaps(texture); }
    GpuId MakeGeometry() override { return inner_->MakeGeometry(); }
    void WriteGeometry(GpuId geometry, const GeometryData& data) override { inner_->WriteGeometry(geometry, data); }
    GpuId MakeProgram(const ProgramSource& source, std::string& problem) override {
        programs.push_back(source.fragment);
        return inner_->MakeProgram(source, problem);
    }
    void FreeTexture(GpuId texture) override {
        --textures;
        inner_->FreeTexture(texture);
    }
    void FreeGeometry(GpuId geometry) override { inner_->FreeGeometry(geometry); }
    void FreeProgram(GpuId program) override { inner_->FreeProgram(program); }
    void SetTarget(GpuId texture, const PixelRect& viewport) override { inner_->SetTarget(texture, viewport); }
    void Forget(GpuId texture, bool color, bool depth) override { inner_->Forget(texture, color, depth); }
    void CopyDepth(GpuId target, GpuId depth) override { inner_->CopyDepth(target, depth); }
    void Clear(const Color* color, bool depth) override { inner_->Clear(color, depth); }
    void SetFrame(std::span<const Vec4> values) override { inner_->SetFrame(values); }
    void Draw(const DrawCall& call) override {
        ++calls;
        triangles += int64_t(call.indexCount / 3) * std::max<int64_t>(1, std::ssize(call.instances));
        inner_->Draw(call);
    }
    std::vector<uint8_t> ReadPixels(GpuId texture, const PixelRect& part) override {
        return inner_->ReadPixels(texture, part);
    }
    void Present(GpuId texture) override { inner_->Present(texture); }

private:
    std::unique_ptr<Device> inner_;
};

}  // namespace engine
