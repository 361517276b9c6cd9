#include "engine/render/Binding.h"

#include "engine/render/Material.h"

namespace engine {

void Binding::Refresh(const PropertySheet* overrides) {
    Seen now{material_.stamp(),         overrides ? overrides->stamp() : 0,
             Shader::globals().stamp(), Shader::globalKeywordsStamp(),
             Texture::changes,          Device::generation()};
    if (now == seen_) return;
    Pack(overrides);
    ReadStates(overrides);
    if (uint32_t keywords = shader_->KeywordBits(material_.keywordIds());
        keywords != keywords_ || now.generation != seen_.generation || programs_.empty()) {
        keywords_ = keywords;
        programs_.assign(states_.size(), {});
    }
    now.textures = Texture::changes;  // read again, since packing may have uploaded textures
    seen_ = now;
}

void Binding::Pack(const PropertySheet* overrides) {
    const PropertySheet* sheets[] = {overrides, &material_, &Shader::globals()};
    auto find = [&](auto look) -> decltype(look(material_)) {
        for (const PropertySheet* sheet : sheets)
            if (auto* found = sheet ? look(*sheet) : nullptr) return found;
        return nullptr;
    };
    const ShaderSource& source = shader_->source();
    packed_.resize(size_t(source.constantCount));
    textures_.resize(source.textures.size());
    lightmapPlace_ = -1;
    static const int lightmap = PropertyId("_Lightmap");
    for (const ShaderProperty& property : source.properties) {
        if (property.kind == PropertyKind::Texture) {
            const Strong<Texture>* set =
                find([&](const PropertySheet& sheet) { return sheet.FindTexture(property.id); });
            Texture* texture = set ? set->get() : nullptr;
            textures_[size_t(property.place)] = (texture ? *texture : Texture::Plain(property.plainTexture)).gpu();
            if (property.id == lightmap) lightmapPlace_ = property.place;
            if (property.tiling >= 0) {
                const int tiling = PropertyId(property.name + "_ST");
                const Vec4* value = find([&](const PropertySheet& sheet) { return sheet.FindVector(tiling); });
                packed_[size_t(property.tiling)] = value ? *value : Vec4{1, 1, 0, 0};
            }
        } else if (property.count > 1 || property.kind == PropertyKind::Vectors) {
            auto start = packed_.begin() + property.place;
            std::fill_n(start, property.count, Vec4{});
            if (const std::vector<Vec4>* row =
                    find([&](const PropertySheet& sheet) { return sheet.FindRow(property.id); }))
                std::copy_n(row->begin(), std::min(row->size(), size_t(property.count)), start);
            else if (property.kind == PropertyKind::Matrix)
                for (int i = 0; i < 4; ++i) start[i] = {float(i == 0), float(i == 1), float(i == 2), float(i == 3)};
        } else {
            const Vec4* value = find([&](const PropertySheet& sheet) { return sheet.FindVector(property.id); });
            packed_[size_t(property.place)] = value ? *value : property.initial;
        }
    }
    // Equal values keep their stamp, so that the device needn't upload them again.
    if (stamp_ && packed_.size() == constants_.size() &&
        (packed_.empty() || !std::memcmp(packed_.data(), constants_.data(), packed_.size() * sizeof(Vec4))))
        return;
    constants_.swap(packed_);
    stamp_ = Constants::NextStamp();
}

// Computes the render state. Some properties of a material, such as "_Cull", change it if the shader declares them.
void Binding::ReadStates(const PropertySheet* overrides) {
    const SubShader& sub = shader_->source().subShaders[size_t(subShader_)];
    states_.resize(sub.passes.size());
    for (size_t i = 0; i < states_.size(); ++i) states_[i] = sub.passes[i].state;
    auto apply = [&](int id, int highest, auto write) {
        const ShaderProperty* property = shader_->FindProperty(id);
        if (!property || property->kind == PropertyKind::Texture) return;
        int value = int(constants_[size_t(property->place)].x);
        if (value < 0 || value > highest) return;
        for (DrawState& state : states_) write(state, value);
    };
    static const int cull = PropertyId("_Cull"), test = PropertyId("_ZTest"), zWrite = PropertyId("_ZWrite"),
                     source = PropertyId("_BlendSrc"), destination = PropertyId("_BlendDst"),
                     op = PropertyId("_BlendOp"), mask = PropertyId("_ColorMask");
    apply(cull, 2, [](DrawState& state, int value) { state.cull = CullMode(value); });
    apply(test, 8, [](DrawState& state, int value) { state.depthTest = DepthTest(value); });
    apply(zWrite, 1, [](DrawState& state, int value) { state.depthWrite = value != 0; });
    apply(source, 10, [](DrawState& state, int value) { state.source = state.sourceAlpha = BlendFactor(value); });
    apply(destination, 10,
          [](DrawState& state, int value) { state.destination = state.destinationAlpha = BlendFactor(value); });
    apply(op, 4, [](DrawState& state, int value) { state.blend = BlendOp(value); });
    apply(mask, 15, [](DrawState& state, int value) { state.colorMask = uint8_t(value); });
}

Binding& Bindings::For(Material& material, Shader& shader, int subShader) {
    for (const std::unique_ptr<Binding>& binding : all_)
        if (binding->Serves(material, shader, subShader)) return *binding;
    return *all_.emplace_back(std::make_unique<Binding>(material, shader, subShader));
}

}  // namespace engine
