#include "engine/render/CommandBuffer.h"

#include "engine/render/Painter.h"

namespace engine {

void KeptDraw::Set(Mesh& mesh, int subMesh, Material& material, const Matrix4& matrix, const PropertyBlock* overrides) {
    Forget();
    mesh_ = &mesh;
    material_ = &material;
    batch.mesh = &mesh;
    batch.material = &material;
    batch.subMesh = std::clamp(subMesh, 0, std::max(0, mesh.subMeshCount() - 1));
    batch.SetMatrix(matrix);
    if (!overrides || overrides->empty()) return;
    overrides_ = *overrides;
    batch.overrides = &overrides_;
    batch.bindings = &bindings_;
}

void KeptDraw::Set(Mesh& mesh, int subMesh, Material& material, std::span<const Matrix4> matrices,
                   const PropertyBlock* overrides) {
    Set(mesh, subMesh, material, Matrix4::identity, overrides);
    instances_.resize(matrices.size());
    for (size_t i = 0; i < instances_.size(); ++i)
        for (int row = 0; row < 3; ++row)
            instances_[i].rows[size_t(row)] = {matrices[i](row, 0), matrices[i](row, 1), matrices[i](row, 2),
                                               matrices[i](row, 3)};
    for (const ShaderProperty& property : material.drawnShader().properties()) {
        if (property.instanced < 0) continue;
        const std::vector<Vec4>* row = overrides ? overrides->FindRow(property.id) : nullptr;
        const Vec4* single = overrides ? overrides->FindVector(property.id) : nullptr;
        const Vec4 common = single ? *single : material.GetVector(property.id);
        for (size_t i = 0; i < instances_.size(); ++i)
            (property.instanced ? instances_[i].vector : instances_[i].color) =
                row && i < row->size() ? (*row)[i] : common;
    }
    batch.instances = instances_;
}

void KeptDraw::Forget() {
    batch = {};
    mesh_ = nullptr;
    material_ = nullptr;
    overrides_.Clear();
    bindings_.Clear();
    instances_.clear();
}

Bounds KeptDraw::bounds() const {
    const Bounds& own = batch.mesh->bounds();
    if (instances_.empty()) return own.Transformed(batch.object.matrix);
    Bounds all;
    for (size_t i = 0; i < instances_.size(); ++i) {
        Matrix4 matrix;
        for (int row = 0; row < 3; ++row) {
            const Vec4& r = instances_[i].rows[size_t(row)];
            matrix(row, 0) = r.x;
            matrix(row, 1) = r.y;
            matrix(row, 2) = r.z;
            matrix(row, 3) = r.w;
        }
        if (i == 0)
            all = own.Transformed(matrix);
        else
            all.Encapsulate(own.Transformed(matrix));
    }
    return all;
}

void CommandBuffer::SetTarget(RenderTexture* target) {
    steps_.emplace_back([target = Strong<RenderTexture>(target)](Painter& painter, const Home& home) {
        if (target)
            painter.SetTarget(*target);
        else
            home.Return(painter);
    });
}

void CommandBuffer::ClearTarget(bool depth, bool color, const Color& background) {
    steps_.emplace_back([=](Painter& painter, const Home&) { painter.Clear(color ? &background : nullptr, depth); });
}

void CommandBuffer::Draw(Mesh& mesh, const Matrix4& matrix, Material& material, int subMesh, int pass,
                         const PropertyBlock* overrides) {
    KeptDraw& draw = draws_.Next();
    draw.Set(mesh, subMesh, material, matrix, overrides);
    steps_.emplace_back([&draw, pass](Painter& painter, const Home&) { painter.Draw(draw.batch, pass); });
}

void CommandBuffer::DrawInstanced(Mesh& mesh, int subMesh, Material& material, std::span<const Matrix4> matrices,
                                  int pass, const PropertyBlock* overrides) {
    if (matrices.empty()) return;
    KeptDraw& draw = draws_.Next();
    draw.Set(mesh, subMesh, material, matrices, overrides);
    steps_.emplace_back([&draw, pass](Painter& painter, const Home&) { painter.Draw(draw.batch, pass); });
}

void CommandBuffer::Blit(Texture& source, RenderTexture& target, Material* material, int pass) {
    steps_.emplace_back([source = Strong<Texture>(&source), target = Strong<RenderTexture>(&target),
                         material = Strong<Material>(material), pass](Painter& painter, const Home&) {
        if (source && target)
            painter.Blit(*source, *target, {0, 0, target->width(), target->height()}, material.get(), pass);
    });
}

void CommandBuffer::Home::Return(Painter& painter) const {
    if (target && (painter.target() != target.get() || painter.viewport() != viewport))
        painter.SetTarget(*target, viewport);
}

// Executes all commands, and then sets the camera's target again.
void CommandBuffer::Play() const {
    Painter& painter = Painter::current();
    const Home home{painter.target(), painter.viewport()};
    for (const auto& step : steps_) step(painter, home);
    home.Return(painter);
}

}  // namespace engine
