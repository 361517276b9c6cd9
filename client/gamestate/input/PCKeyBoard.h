// The key bindings on a desktop: the game's defaults and the player's own choices.
//
//     PCKeyBoard::SetDefaultConfigJson(table);  // the game's table: actions with labels, keys and functions
//     for (auto& [key, binding] : PCKeyBoard::KeyCodeMap()) ...
//
// The player's file "gameKeyBoardConfig.json" overrides only the key and the label of an action. The functions always
// come from the game's table.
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
        int keycode = 0;  // 0: unassigned
        std::string showName;
        FunctionType keyDownFuncType = FunctionType::None;
        std::string keyDownFunc;
        FunctionType keyUpFuncType = FunctionType::None;
        std::string keyUpFunc;
        // `keyPressFunc` is called in every frame while the key is held.
        FunctionType keyPressFuncType = FunctionType::None;
        std::string keyPressFunc;
    };
    using Models = std::vector<Model>;

    static inline const std::string configName = "gameKeyBoardConfig.json";
    static inline std::unordered_map<int, std::string> KeyNameMapperDic;
    static const Models& CustomSettingList() { return s_CustomSettingList; }

    static void SetDefaultConfigJson(const std::string& json) { defaultConfigJson = json; }
    static std::string GetPersonConfigSavePath();
    static Models PersonModels();  // the keys that the player has chosen, for all key tables
    // Bindings by key code, in the order of the game's table. If two actions share a key, the later one wins.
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

// Interface of labels that show the key of an action.
class IPCKeyMapNameRefresh {
public:
    virtual void Refresh() = 0;
    static inline std::vector<IPCKeyMapNameRefresh*> PCKeyMapNameList;

protected:
    ~IPCKeyMapNameRefresh() = default;
};

// Base of classes that register C++ functions, which key bindings can then call by name.
class IPCKeyBoard_PCZuJian_CMD {
public:
    virtual ~IPCKeyBoard_PCZuJian_CMD() = default;
    virtual void Register() = 0;
    virtual void OnUpdate() = 0;
    static inline std::unordered_map<std::string, std::function<void(int keycode)>> PlinthFunctions;
};

// Moves the local player with four keys, like a joystick.
class PCKeyBoardPCZuJian_CMD_Move : public IPCKeyBoard_PCZuJian_CMD {
public:
    // Called with the position of the simulated joystick, and when the movement ends. By default, they call
    // PlayerAvatarControl.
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

    std::array<bool, Count> has_{};  // directions held in this frame
    std::array<int, Count> down_{};  // key code held for each direction, or 0
    bool isKeyDowning = false;
};

// Polls the keys and runs the functions bound to them. If several such components are enabled, only the newest receives
// keys, with its own table; once it is disabled, the previous one takes over again. Each press is followed by exactly
// one call of the binding's key-up function: when the key is released, when the user begins to type, or when this
// component no longer receives keys.
class PCKeyBoard_PCZuJian : public Component {
public:
    Strong<TextAsset> defaultConfigJson, KeyNameMapper;
    std::vector<std::shared_ptr<IPCKeyBoard_PCZuJian_CMD>> Cmds;
    // Keys are ignored while the selected UI object has one of these names or a component of one of these types. While
    // the user types into a text field they are always ignored.
    std::vector<std::string> skipGameObjectName, skipCompomentName;

    // Runs a chunk in the Lua state. Does nothing until that is ready.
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

    std::map<int, PCKeyBoard::Model> held_;  // held keys with their bindings at the time of the press
};

}  // namespace client
