#include "engine/render/Painter.h"

#include "engine/render/BuiltInShaders.h"

namespace engine {

Painter& Painter::current() {
    static auto* painter = new Painter;
    return *painter;
}

void Painter::SetTarget(RenderTexture& target, const PixelRect& viewport) {
    target_ = &target;
    viewport_ = viewport;
    if (Device* device = Device::current()) device->SetTarget(target.gpu(), viewport);
}

void Painter::Clear(const Color* color, bool depth) {
    if (target_) ++target_->drawings;
    if (Device* device = Device::current()) device->Clear(color, depth);
}

void Painter::Forget(RenderTexture& texture, bool color, bool depth) {
    if (Device* device = Device::current()) device->Forget(texture.gpu(), color, depth);
}

void Painter::SetFrame(const FrameConstants& frame) {
    static_assert(sizeof frame % sizeof(Vec4) == 0);
    if (Device* device = Device::current())
        device->SetFrame({reinterpret_cast<const Vec4*>(&frame), sizeof frame / sizeof(Vec4)});
    NewRound();
}

void Painter::SetReplacement(Shader* shader, const std::string& tag) {
    replacement_ = shader;
    replacementTag_ = tag;
}

// Returns the index of a sub-shader, or -1 if objects with this material aren't drawn.
int Painter::SubShaderFor(const Material& material) const {
    if (!replacement_ || replacementTag_.empty()) return 0;
    const std::string value = material.Tag(replacementTag_);
    const std::vector<SubShader>& all = replacement_->source().subShaders;
    for (size_t i = 0; i < all.size(); ++i)
        if (!value.empty() && all[i].Tag(replacementTag_) == value) return int(i);
    return -1;
}

void Painter::Grab(const std::string& global) {
    Strong<RenderTexture> target = target_;
    const PixelRect viewport = viewport_;
    Strong<RenderTexture> copy = RenderTexture::Temporary(target->width(), target->height(), 0, target->format());
    Blit(*target, *copy, {0, 0, copy->width(), copy->height()});
    Shader::globals().SetTexture(global, copy.get());
    SetTarget(*target, viewport);
    NewRound();
}

Painter::Look Painter::LookOf(const DrawBatch& batch) {
    Look look;
    look.standsIn = batch.mesh->broken() || !batch.material || !batch.material->alive();
    Material& material = look.standsIn ? BuiltInShaders::errorMaterial() : *batch.material;
    look.subShader = look.standsIn ? 0 : SubShaderFor(material);
    if (look.subShader < 0) return {};
    look.material = &material;
    look.shader = replacement_ && !look.standsIn ? replacement_.get() : &material.drawnShader();
    return look;
}

Painter::Manner Painter::MannerOf(const DrawBatch& batch) {
    if (!batch.mesh || batch.canvas || batch.liesOnAnother || (batch.overrides && !batch.bindings)) return {};
    const Look look = LookOf(batch);
    if (!look.material) return {.anyOrder = true};
    const SubShader& subShader = look.shader->source().subShaders[size_t(look.subShader)];
    if (look.standsIn || !subShader.grab.empty()) return {};
    Bindings& bindings = batch.overrides ? *batch.bindings : look.material->bindings();
    Binding& binding = bindings.For(*look.material, *look.shader, look.subShader);
    binding.RefreshOnce(batch.overrides, round_);
    Manner manner{.anyOrder = true};
    if (subShader.Tag("Instances") != "No")
        manner = {true, &binding, look.shader, uint32_t(look.subShader),
                  look.shader->KeywordBits(look.material->keywordIds())};
    for (int pass = 0; pass < binding.passCount(); ++pass) {
        const DrawState& state = binding.state(pass);
        const bool tests = state.depthTest == DepthTest::Less || state.depthTest == DepthTest::LessEqual;
        manner.anyOrder &= tests && state.depthWrite && state.source == BlendFactor::One &&
                           state.destination == BlendFactor::Zero && state.blend == BlendOp::Add;
    }
    // Objects with several passes aren't merged: the first pass would be drawn for all of them before the second.
    if (binding.passCount() > 1) manner = {};
    return manner;
}

void Painter::Draw(const DrawBatch& batch, int onlyPass) {
    Device* device = Device::current();
    const GpuId geometry = device && batch.mesh ? batch.mesh->gpu() : 0;
    if (!geometry) return;
    const Look look = LookOf(batch);
    if (!look.material) return;
    Material& material = *look.material;
    Shader& shader = *look.shader;
    const int subShader = look.subShader;
    const bool broken = look.standsIn;
    if (const std::string& grab = shader.source().subShaders[size_t(subShader)].grab; !grab.empty() && target_)
        Grab(grab);

    const bool scratch = batch.overrides && !batch.bindings;
    Bindings& bindings = scratch ? scratch_ : batch.overrides && !broken ? *batch.bindings : material.bindings();
    Binding& binding = bindings.For(material, shader, subShader);
    if (scratch)
        binding.Refresh(batch.overrides);
    else
        binding.RefreshOnce(batch.overrides, round_);

    const Mesh& mesh = batch.mesh->drawn();
    const int subMesh = broken ? 0 : batch.subMesh;
    if (subMesh >= mesh.subMeshCount()) return;  // the mesh has changed since the batch was made
    SubMesh part = mesh.subMesh(subMesh);
    if (batch.indexCount >= 0 && !broken)
        part = {batch.firstIndex, std::min(batch.indexCount, int(batch.mesh->indices().size()) - batch.firstIndex)};
    if (part.indexCount <= 0) return;
    DrawCall call;
    call.geometry = geometry;
    call.topology = batch.mesh->topology;
    call.mirrored = batch.mirrored != invert_;
    call.firstIndex = part.firstIndex;
    call.indexCount = part.indexCount;
    call.material = binding.constants();
    call.object = {{reinterpret_cast<const Vec4*>(&batch.object), sizeof batch.object / sizeof(Vec4)},
                   batch.objectStamp};
    call.bones = batch.bones;
    call.instances = batch.instances;
    call.textures = binding.textures();
    uint32_t kind = batch.bones.values.empty() ? Shader::Plain : Shader::Skinned;
    if (!batch.instances.empty()) kind |= Shader::Instanced;
    const bool isLightmapped = batch.lightmap && binding.lightmapPlace() >= 0;
    const bool isShadowed = shadowMap_ && batch.object.layer.z == 0 &&
                            shader.source().subShaders[size_t(subShader)].Tag("Shadows") == "Yes";
    if (isLightmapped || isShadowed) {
        textures_.assign(call.textures.begin(), call.textures.end());
        if (isLightmapped) textures_[size_t(binding.lightmapPlace())] = batch.lightmap->gpu();
        if (isShadowed) textures_.push_back(shadowMap_->gpu());
        call.textures = textures_;
        kind |= (isLightmapped ? Shader::Lightmapped : 0u) | (isShadowed ? Shader::Shadowed : 0u);
    }
    for (int pass = 0; pass < binding.passCount(); ++pass) {
        if (onlyPass >= 0 && pass != onlyPass) continue;
        call.program = binding.Program(pass, kind);
        call.state = binding.state(pass);
        if (batch.canvas) {
            call.state.depthWrite = false;
            if (batch.canvas == DrawBatch::Overlay) call.state.depthTest = DepthTest::Off;
            call.state.cull = CullMode::Off;
            call.state.stencilValue = batch.stencilValue;
            call.state.stencilTest = batch.stencilTest;
            call.state.stencilPass = batch.stencilPass;
            if (batch.colorless) call.state.colorMask = 0;
        }
        device->Draw(call);
    }
    // otherwise the scratch buffer would keep all shaders alive that were ever drawn this way
    if (scratch) scratch_.Clear();
    if (target_) ++target_->drawings;
}

void Painter::Blit(Texture& source, RenderTexture& target, const PixelRect& viewport, Material* material, int pass) {
    Strong<Shader> replacement = std::exchange(replacement_, nullptr);
    const bool isWhole = viewport.x <= 0 && viewport.y <= 0 && viewport.x + viewport.width >= target.width() &&
                         viewport.y + viewport.height >= target.height();
    if (isWhole && !material) Forget(target, true, false);
    SetTarget(target, viewport);
    static PropertyBlock picture;
    picture.SetTexture("_MainTex", &source);
    DrawBatch batch;
    batch.mesh = &Mesh::quad();
    batch.material = material ? material : &BuiltInShaders::copyMaterial();
    batch.overrides = &picture;
    Draw(batch, pass);
    picture.Clear();
    replacement_ = replacement;
}

}  // namespace engine
