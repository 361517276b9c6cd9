// Everything that the game's scripts rely on, by name and kind. ScriptNames.txt lists it.
#include "client/cutscene/ReflectionUtility.h"
#include "client/scene/camera/CineMapCamera.h"
#include "engine/animation/AnimationTypes.h"
#include "engine/audio/AudioTypes.h"
#include "engine/lua/ScriptNames.h"
#include "engine/render/RenderTypes.h"
#include "engine/text/Text.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/video/VideoPlayer.h"
#include "tests/script/ScriptWorld.h"

namespace client {
namespace {

struct Wanted {
    std::string type, kind, name;
    std::vector<int> arguments;  // argument counts of an operation's overloads, if listed
};

std::vector<Wanted> ReadNames() {
    std::vector<Wanted> names;
    std::string type, kind;
    for (const std::string& raw : Split(ReadTextFile("tests/script_api/ScriptNames.txt"), '\n')) {
        std::string line = raw.starts_with('#') ? "" : raw;
        if (line.starts_with('[')) {
            type = line.substr(1, line.find(']') - 1);
            names.push_back({type, "class", "", {}});
            continue;
        }
        if (size_t colon = line.find(": "); colon != line.npos) {
            kind = line.substr(0, colon);
            line = line.substr(colon + 2);
        }
        for (const std::string& each : Split(std::string(Trim(line)), ' ')) {
            if (each.empty()) continue;
            const size_t slash = std::min(each.find('/'), each.size());
            Wanted& wanted = names.emplace_back(Wanted{type, kind, each.substr(0, slash), {}});
            if (slash < each.size())
                for (const std::string& count : Split(each.substr(slash + 1), ','))
                    wanted.arguments.push_back(std::stoi(count));
        }
    }
    return names;
}

struct ScriptNamesTest : testing::Test {
    ScriptWorld client;
    ScriptNamesTest() {
        setenv("LC_ALL", "en_GB.UTF-8", 1);
        RegisterInterfaceTypes();
        RegisterRenderTypes();
        RegisterAnimationTypes();
        RegisterAudioTypes();
        RegisterVideoTypes();
        client.Start();
    }

    // Functions in a plain table reveal how many arguments they take only by refusing a call.
    std::string FaultOfFunction(const Wanted& wanted) {
        const std::string place = wanted.type + "." + wanted.name;
        if (!client.Eval<bool>("type(" + place + ") == 'function'")) return "missing";
        for (int count : wanted.arguments)
            if (client.Eval("tostring(select(2, pcall(" + place + ", unpack({}, 1, 40))))")
                    .find(fmt::format("takes {} arguments", count)) == std::string::npos)
                return fmt::format("doesn't take {} arguments", count);
        return "";
    }
    // Returns what is wrong with an entry; empty if the client offers it as listed.
    std::string FaultOf(const Wanted& wanted) {
        const Type* type = Type::Find(wanted.type);
        if (wanted.kind == "class")
            return client.Eval<bool>("select(2, pcall(function() return type(" + wanted.type + ") end)) == 'table'")
                       ? ""
                       : "there is no such class";
        if (!type) return FaultOfFunction(wanted);
        const std::string kind = script::KindOfMember(*type, wanted.name);
        if (kind != wanted.kind && kind != wanted.kind + "w")  // a member that is listed as read-only may be writable
            return kind.empty() ? "missing" : "is " + kind;
        for (int count : wanted.arguments)
            if (!script::OperationTakes(*type, wanted.name, size_t(count)))
                return fmt::format("doesn't take {} arguments", count);
        return "";
    }
};

TEST_F(ScriptNamesTest, ClientOffersEverythingThatScriptsUse) {
    const std::vector<Wanted> names = ReadNames();
    EXPECT_GT(names.size(), 2000);
    for (const Wanted& wanted : names) {
        const std::string fault = FaultOf(wanted);
        EXPECT_EQ(fault, "") << wanted.type << "." << wanted.name << " (" << wanted.kind << ")";
    }
}

// Operations that cut-scenes and events of scenes call by name, with texts as arguments.
constexpr std::tuple<const char*, const char*, size_t> calls[]{
    {"Animator", "SetTrigger", 1},
    {"Animator", "Play", 3},
    {"Animator", "SetBool", 2},
    {"ParticleSystem", "Play", 0},
    {"ParticleSystem", "Stop", 1},
    {"AudioSource", "Play", 0},
    {"VideoPlayer", "Stop", 0},
    {"Transform", "SetSiblingIndex", 1},
    {"R4OMapSettings", "ApplyLightmapData", 1},
    {"RendererDefault", "Revert", 0},
    {"ParticleSystemController", "PauseParticleSystems", 0},
    {"ParticleSystemLifeController", "ResumeParticleSystems", 0},
    {"MobileShadowMapManager", "SetSingleMode", 1},
    {"MobileShadowMapManager", "EnableShadowMap", 1},
    {"AreaTrigger", "DisableBehavior", 0},
    {"AreaTriggerManager", "DisableBehavior", 1},
    {"GridWorld", "Clear", 0},
    {"LoadingScript", "PreloadScene", 0},
    {"CineMapCamera", "SetImpulseListener_Gain", 1},
    {"CineMapCamera", "SetImpulseListener_Use2DDistance", 1},
    {"CineMapCamera", "SetImpulseListener_ChannelMask", 1},
    {"ActorBehavior", "SetBehaviorValueInt", 2},
    {"ActorBehavior", "SetBehaviorValueString", 2},
    {"ActorBehavior", "SendBehaviorEvent", 1},
    {"ActorBehavior", "SendBehaviorEventString", 2},
    {"BehaviorTreeProxy", "SetBehaviorValueInt", 2},
    {"BehaviorTreeProxy", "SendBehaviorEventString", 2},
};

TEST_F(ScriptNamesTest, OperationsCalledByCutScenesExist) {
    for (auto [type, operation, parameters] : calls)
        EXPECT_TRUE(ReflectionUtility::GetValidMethodInfo(*Type::Find(type), operation, parameters))
            << type << "." << operation;
    CineMapCamera& camera = SceneObject::Create("camera").AddComponent<CineMapCamera>();
    camera.impulseListener = &SceneObject::Create("ear").AddComponent<ImpulseListener>();
    EXPECT_TRUE(ReflectionUtility::InvokeMethod(camera, "SetImpulseListener_Gain", {"0"}));
    EXPECT_EQ(camera.impulseListener->gain, 0);
}

// Expressions that must be true on real objects.
constexpr const char* uses[]{
    "local cooled = 0 local c = New('CSGUICoolDown') local f = function() cooled = cooled + 1 end "
    "c.onCoolDownEnd:AddListener(f) c.onCoolDownEnd:Invoke() c.onCoolDownEnd:RemoveListener(f) "
    "c.onCoolDownEnd:Invoke() return cooled == 1",
    "local bar = New('CSGUIProgressbar') bar.Value = 4 return bar.Value + 1 == 5",
    "local label = New('LinkImageText') label.text = 'ab' return label.rawText == 'ab'",
    "return Framework.PlayerInput.isMobileOperate == false and Framework.PlayerInput.isCanOperate",
    "return SceneDefault.TOUCHMASK > 0 and SceneDefault.LAYER_DEFAULT == 0 and SceneDefault.EFFECT_MAX_LOD == 100",
    "local m = New('CSGUIManager') return CSGUI.CSGUIManager.Instance == m and m.CanvasScaleValue.x == 1",
    "return CSGUI.CSGUIManager.GetCustomComponent(one, 'Canvas') == nil and "
    "CSGUI.CSGUIManager.Instance:GetCustomComponent(one, 'Canvas') == nil",
    "CSGUIChatBoxTMP.GetChatBoxTMPCompoment(one) return New('CSGUIChatBoxTMP'):GetZongShiImg(-1) == nil",
    "local box = New('CSGUIChatBoxTMP') return box.text == '' and box.chatMessageData == nil and #box.VoiceRegex > 0",
    // This chat box has no text component to write to.
    "local box = New('CSGUIChatBoxTMP') box.text = 'ab' return box.text == ''",
    "return #CSGUIChatBoxBaseTMP.VoiceRegex > 0 and #CSGUIChatBoxTMP.VoiceRegex > 0",
    "local touch = New('TouchEffect') touch:OnPointerDown(nil) touch:OnPointerUp() return true",
    "return Lua.UIHelper.FormatToThousands(Int64('9007199254740993')) == '9,007,199,254,740,993'",
    "ConfigData.AppDataModel.RegOption('option.Bag.columns', {cacheValue = 5, setOptionCallback = function(n) set = n "
    "end})"
    "ConfigData.AppDataModel.SetOption('option.Bag.columns', 7) "
    "return set == 7 and ConfigData.AppDataModel.GetOptionInt('option.Bag.columns') == 7",
    "ConfigData.AppDataModel.RegOption('option.Bag.rows', {setOptionCallback = function(n) set = n end})"
    "ConfigData.AppDataModel.SetOption('option.Bag.rows', 3) "
    "return set == 3 and ConfigData.AppDataModel.GetOptionInt('option.Bag.rows') == 3",
    "local kept = FileSystem.GamePath.fileProcessor FileSystem.GamePath.fileProcessor = kept "
    "return kept ~= nil and not pcall(function() FileSystem.GamePath.fileProcessor = nil end)",
    "local text = CSGUI.CSGUITextOrTMP.New() text:SetText(New('Text')) text.text = 'x' return text.text == 'x'",
    "local s = SequenceProxy.New() return SequenceProxy.New(s) == s",
    "ChatInterface.BottomTmpMessageList = {} return #ChatInterface.BottomTmpMessageList == 0",
};

TEST_F(ScriptNamesTest, ListedMembersWorkOnRealObjects) {
    client.Run(R"(one = SceneObject.Create("one", nil)
        function New(class) return SceneObject.Create(class, nil):AddComponent(class) end)");
    for (const char* use : uses) {
        client.Run(fmt::format("function Use() {} end", use));
        EXPECT_EQ(client.Eval("tostring(select(2, pcall(Use)))"), "true") << use;
    }
}

}  // namespace
}  // namespace client
