// The desktop's keys: what each does, and which the player has chosen.
//
//     PCKeyBoard::SetDefaultConfigJson(table);       // the game's: actions with their labels, keys and functions
//     for (auto& [key, binding] : PCKeyBoard::KeyCodeMap()) ...
//
// The player's file "gameKeyBoardConfig.json" overrides only key and label of an action. What runs is always the
// game's.
#pragma once

#include "client/Common.h"
#include "engine/content/TextAsset.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/SceneObject.h"
#include "engine/input/KeyCode.h"

namespace client {

class PCKeyBoard {
public:
    enum class FunctionType { None = 0, LuaFunc = 1, PlinthFunc = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(FunctionType, None, LuaFunc, PlinthFunc)

    struct Model {
        std::string key;  // the action, such as "goforward"
        int keycode = 0;  // 0: none
        std::string showName;
        FunctionType keyDownFuncType = FunctionType::None;
        std::string keyDownFunc;
        FunctionType keyUpFuncType = FunctionType::None;
        std::string keyUpFunc;
        FunctionType keyPressFuncType = FunctionType::None;  // every frame while it is held
        std::string keyPressFunc;
    };
    using Models = std::vector<Model>;

    static inline const std::string configName = "gameKeyBoardConfig.json";
    static inline std::unordered_map<int, std::string> KeyNameMapperDic;
    static const Models& CustomSettingList() { return s_CustomSettingList; }

    static void SetDefaultConfigJson(const std::string& json) { defaultConfigJson = json; }
    static std::string GetPersonConfigSavePath();
    static Models PersonModels();  // what lies there: the player's choices for all tables
    // By key, in the order of the game's table; of two actions with one key the later.
    static const OrderedMap<int, Model>& KeyCodeMap();
    static void RefreshKeyCodeMap();
    static void GenCustomSettingModel();
    static std::string GetCodeName(int keycode);

    static Models ParseModels(const std::string& json);
    static std::string WriteModels(const Models& models);

private:
    static Models Merged();

    static inline std::string defaultConfigJson;
    static inline Models s_CustomSettingList;
};
BOOST_DESCRIBE_STRUCT(PCKeyBoard::Model, (),
                      (key, keycode, showName, keyDownFuncType, keyDownFunc, keyUpFuncType, keyUpFunc, keyPressFuncType,
                       keyPressFunc))

// A label that shows an action's key.
class IPCKeyMapNameRefresh {
public:
    virtual void Refresh() = 0;
    static inline std::vector<IPCKeyMapNameRefresh*> PCKeyMapNameList;

protected:
    ~IPCKeyMapNameRefresh() = default;
};

// Functions of the program that bindings can name.
class IPCKeyBoard_PCZuJian_CMD {
public:
    virtual ~IPCKeyBoard_PCZuJian_CMD() = default;
    virtual void Register() = 0;
    virtual void OnUpdate() = 0;
    static inline std::unordered_map<std::string, std::function<void(int keycode)>> PlinthFunctions;
};

// Walks the player with four keys, like a stick.
class PCKeyBoardPCZuJian_CMD_Move : public IPCKeyBoard_PCZuJian_CMD {
public:
    // The player's stick, unless somebody else listens.
    static std::function<void(float x, float y)> onJoystickMove;
    static std::function<void()> onJoystickMoveEnd;

    float speed = 0.5f;
    ~PCKeyBoardPCZuJian_CMD_Move() override;
    void Register() override;
    void OnUpdate() override;

private:
    enum Way { Forward, Back, Left, Right, Count };
    static int WayOf(int keycode);
    void PlayerMovePress(int keycode);
    void PlayerMoveDown(int keycode);
    void PlayerMoveUp(int keycode);

    std::array<bool, Count> has_{};  // held in this frame
    std::array<int, Count> down_{};  // the keys that aren't let go yet
    bool isKeyDowning = false;
};

// Polls the keys and runs what is bound to them. Of several that are on the newest has the keys, by its own table; when
// it goes, the one before has them again. Whoever heard that one went down hears once that it is over: it went
// up, somebody writes, or keys are off.
class PCKeyBoard_PCZuJian : public Component {
public:
    Strong<TextAsset> defaultConfigJson, KeyNameMapper;
    std::vector<std::shared_ptr<IPCKeyBoard_PCZuJian_CMD>> Cmds;
    // While such an object is selected, or one with such a component, keys belong to it; and always to who writes.
    std::vector<std::string> skipGameObjectName, skipCompomentName;

    // Runs a text in the scripts' state, once that is up.
    static std::function<void(const std::string& chunk)> runLua;
    static void Execute(PCKeyBoard::FunctionType type, const std::string& str, int keycode);

    void Awake() override;
    void OnEnable() override;
    void Update() override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(PCKeyBoard_PCZuJian, (Component),
                         (defaultConfigJson, KeyNameMapper, skipGameObjectName, skipCompomentName), (), ())

private:
    void TakeKeys() const;
    std::vector<Ref<Component>> OthersNamed(std::string_view type) const;
    bool KeysAreTaken() const;
    void Poll(int keycode, const PCKeyBoard::Model& binding);
    void LetGo(int keycode);
    void LetGo();

    std::map<int, PCKeyBoard::Model> held_;  // as they were bound then
};

}  // namespace client
