// Mixes hit flashes, fades, buffs, new bodies, hiding and leaving at random on a deer. When all have ended, it must look as
// at first, and the next hit must be seen.
#include "client/assets/bundles/AssetBundleNameLOD.h"
#include "client/effects/EffectTypes.h"
#include "client/effects/material/MaterialConfigLoader.h"
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/creature/HideEntityReasonFlag.h"
#include "client/entity/stateeffects/StateEffectManager.h"
#include "client/tables/BuffEffectTables.h"
#include "engine/render/Shader.h"
#include "tests/RandomStory.h"
#include "tests/actor/ActorWorld.h"
#include "tests/entity/ManagedWorld.h"

namespace client {
namespace {

// What models differ in.
struct Coat {
    int flash;                // 0: by a keyword, 1: by a property block, 2: by another shader
    bool fades;               // its shader can fade and have holes; otherwise others replace it
    const char* shader = "";  // material of the library that the model's row names
};
enum Body { Wolf = 1, Deer = 5, SilverDeer = 6 };
enum Buff { Ice = 1, Stone = 2, Gold = 3 };

class Forest {
    static Strong<Shader> MakeShader(const char* name, std::initializer_list<const char*> properties) {
        std::string text = fmt::format("#pragma shader {}\n", name);
        for (const char* each : properties) text += fmt::format("#pragma property float {}\n", each);
        return Shader::From(text + "#pragma vertex standard\n#pragma fragment\nvoid main() { fragColor = vec4(1); }");
    }
    const Coat coat_;
    const Strong<Shader> shaders_[6]{
        coat_.fades ? MakeShader("Plain", {"_W 0", "_Flash 0", "_Alpha 1", "_gridAlpha 1"})
                    : MakeShader("Plain", {"_W 0", "_Flash 0"}),
        MakeShader("Moon", {"_W 0", "_Flash 0"}),
        MakeShader("Custom/Character/CH_Fade", {"_Alpha 1"}),
        MakeShader("Custom/Character/CH_Dissolve", {"_DissolvePercent 0"}),
        MakeShader("Custom/Character/CH_Reappear", {"_DissolvePercent 0"}),
        MakeShader("Custom/Character/CH_MonsterRim", {"_Flash 0"}),
    };
    WithManagedEntities<ActorWorld> world_;
    Ref<Creature> deer_;
    std::map<Buff, int64_t> buffs_;
    std::string first_;

    void AddModels() {
        const char* plain = R"({"shader": "Plain"})";
        world_.Add("deer.ab", {{"model", "template", R"({"components": {
                                 "Animator": {"controller": "moves"}, "ActorAnimControl": {},
                                 "AttachmentBehavior": {"hasActorAnimControl": true, "IsRenderBody": "eBody",
                                                        "RendererArray": ["Skin"]},
                                 "MaterialSwitcher": {"mRenderer": "Skin", "mMaterialGroup": [
                                     {"id": 0, "materials": ["Coat"]}, {"id": 1, "materials": ["Gold"]}]}},
                                 "children": [
                                     {"name": "Skin", "components": {"MeshRenderer": {"materials": ["Coat"]}}}]})"},
                               {"Coat", "material", plain},
                               {"Gold", "material", plain},
                               {"moves", "data", ModelContent::moves, "engine.AnimatorController"}});
        world_.Add("silver.ab", {{"silver", "material", plain}});
        world_.Add("materialconfig/sharedres/frozen.ab",
                   {{"frozen", "data", R"({"MaterialConfig": {"materialWeightName": "_W", "affectRenderBody": 1,
                                                              "materialData": [{"material": "Ice"}]}})",
                     "MaterialConfig"},
                    {"Ice", "material", plain}});
        world_.Body(Wolf, "wolf.ab", "HP_RH", R"(, "IsRenderBody": "eBody")");
        world_.Body(Deer, "deer.ab", "").ShaderConfigName = coat_.shader;
        world_.Body(SilverDeer, "deer.ab", "").Material = "silver.ab";
        for (charModelInfo& each : world_.bodies) {
            each.Bounds = {0.0f, 1.0f, 0.0f, 0.4f, 2.0f};
            each.flashArgs = std::vector<float>{float(coat_.flash), 0.08f, 0.08f};
        }
    }
    static void AddBuff(Buff id, std::string buffconfig::* look, const char* value) {
        buffconfig row;
        row.id = id;
        row.hasStateEffect = true;
        row.animatorSpeed = -1;
        if (look) row.*look = value;
        if (!look) row.changeMat = std::vector<int>{1};
        TableOf<buffconfig>().Add(std::move(row));
    }

public:
    explicit Forest(const Coat& coat) : coat_(coat) {
        RegisterEffectTypes();
        AddModels();
        world_.Start();
        AssetBundleNameLOD::Instance().Initialize({"deer.ab", "wolf.ab", "silver.ab"});
        SceneObject::Create("materials").AddComponent<MaterialConfigLoader>([](MaterialConfigLoader& library) {
            for (const auto& [name, shader] : {std::pair("Moonlit", "Moon"), {"@stone", "Plain"}})
                library.materials.emplace_back(MakeAsset<Material>(Shader::Find(shader)))->SetName(name);
        });
        TableOf<buffconfig>().CreateData(0);
        AddBuff(Ice, &buffconfig::material, "frozen");
        AddBuff(Stone, &buffconfig::shader, "@stone");
        AddBuff(Gold, nullptr, "");
        Come();
        Wait(1);  // until it has faded in
        first_ = Look();
    }
    ~Forest() { TableOf<buffconfig>().CreateData(0); }

    StateEffectManager& effects() { return *deer_->stateEffect(); }
    void Wait(float seconds) { world_.Frames(int(seconds / 0.05f), 0.05f); }

    void Become(int body) {
        deer_->ChangeBody(body);
        if (!deer_->IsModelHiddenBy(HideEntityReasonFlag::Story))
            world_.RunUntil([&] { return deer_->actor()->IsBodyReady(); });
    }
    void Hide(bool hide) { deer_->SetVisible(!hide, HideEntityReasonFlag::Story, true); }
    void StartOrEnd(Buff buff) {
        if (auto known = buffs_.extract(buff))
            deer_->buffs().RemoveBuffer(known.mapped(), true);
        else
            buffs_[buff] = deer_->buffs().AddClientBuff(buff);
    }
    void Come() {
        deer_ = &world_.Spawn(TYPE_MONSTER, {32, 0, 36});
        Become(Deer);
    }
    void Leave() {
        world_.Remove(*deer_);
        buffs_.clear();
    }

    // Describes the shader and its values.
    std::string Look() {
        const Renderer& renderer = *deer_->actor()->GetAttachmentRenderer(eBodyParts::BODY);
        const Material& skin = *renderer.sharedMaterial();
        PropertyBlock block;
        renderer.GetPropertyBlock(block);
        std::string look = fmt::format("{} {}", skin.shader()->name(), fmt::join(skin.keywords(), " "));
        for (const ShaderProperty& each : skin.shader()->properties())
            if (each.name != "_gridAlpha" || skin.IsKeywordEnabled("_ALPHA_GRID"))
                look += fmt::format(" {}={:.2f}", each.name,
                                    block.Has(each.name) ? block.GetFloat(each.name) : skin.GetFloat(each.name));
        return look;
    }
    // Ends everything, and returns what is wrong then.
    std::string End() {
        while (!buffs_.empty()) StartOrEnd(buffs_.begin()->first);
        Hide(false);
        Become(Deer);
        effects().SeeThrough(1);
        Wait(1);
        effects().EnableFadeIn(0.1f, true);
        effects().EnableGridFadeIn(0.1f, true);
        Wait(0.5f);
        if (Look() != first_) return fmt::format("it looks like \"{}\" instead of \"{}\"", Look(), first_);
        effects().EnableFlashEffect();
        Wait(0.1f);
        if (Look() == first_) return "the next flash isn't seen";
        Leave();
        Come();
        return "";
    }
};

const std::pair<const char*, void (*)(Forest& forest, float seconds)> steps[]{
    {"wait", [](Forest& forest, float seconds) { forest.Wait(seconds); }},
    {"flash", [](Forest& forest, float) { forest.effects().EnableFlashEffect(); }},
    {"fade in", [](Forest& forest, float seconds) { forest.effects().EnableFadeIn(seconds, true); }},
    {"fade out", [](Forest& forest, float seconds) { forest.effects().EnableFadeOut(seconds, true, seconds > 0.3f); }},
    {"grid in", [](Forest& forest, float seconds) { forest.effects().EnableGridFadeIn(seconds, true); }},
    {"grid out", [](Forest& forest, float seconds) { forest.effects().EnableGridFadeOut(seconds, true, true); }},
    {"see through", [](Forest& forest, float) { forest.effects().SeeThrough(0.4f); }},
    {"dissolve", [](Forest& forest, float seconds) { forest.effects().EnableDissolve(seconds, seconds > 0.3f); }},
    {"reappear", [](Forest& forest, float seconds) { forest.effects().EnableReappear(seconds, Color::white, 0.1f); }},
    {"ice", [](Forest& forest, float) { forest.StartOrEnd(Ice); }},
    {"stone", [](Forest& forest, float) { forest.StartOrEnd(Stone); }},
    {"gold", [](Forest& forest, float) { forest.StartOrEnd(Gold); }},
    {"wolf", [](Forest& forest, float) { forest.Become(Wolf); }},
    {"silver deer", [](Forest& forest, float) { forest.Become(SilverDeer); }},
    {"deer", [](Forest& forest, float) { forest.Become(Deer); }},
    {"hide", [](Forest& forest, float) { forest.Hide(true); }},
    {"show", [](Forest& forest, float) { forest.Hide(false); }},
    {"leave and return", [](Forest& forest, float) { forest.Leave(), forest.Come(); }},
};

TEST(LooksAtRandomTest, CreatureLooksAsBeforeWhenAllHasEnded) {
    for (const Coat& coat :
         {Coat{0, false}, {0, true}, {1, true}, {2, false}, {0, false, "Moonlit"}, {2, true, "Moonlit"}}) {
        std::unique_ptr<Forest> forest;
        const auto play = [&](const RandomStory& story) -> std::string {
            if (!forest) forest = std::make_unique<Forest>(coat);
            std::string told;
            for (uint64_t seed : story) {
                Random chance(seed);
                // Every third step is to wait.
                const auto& [name, act] = steps[std::max(chance.Range(-8, int(std::size(steps))), 0)];
                act(*forest, chance.Range(0.1f, 0.5f));
                told += fmt::format("{}, ", name);
            }
            const std::string wrong = forest->End();
            if (wrong.empty()) return "";
            forest = nullptr;  // The next story begins in a new one.
            return told + "then " + wrong;
        };
        EXPECT_EQ(ShortestFailure({.seed = 10, .stories = 100, .steps = 10}, play), "");
    }
}

}  // namespace
}  // namespace client
