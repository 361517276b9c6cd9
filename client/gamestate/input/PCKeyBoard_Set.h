// The panel in which players choose their keys: a row for each action. Scripts are asked before a key changes hands.
//
// A click on a row shows a mask and waits for a key. Escape leaves everything as it was. Only saving makes new keys
// count.
#pragma once

#include "client/gamestate/input/PCKeyBoard.h"
#include "engine/input/Input.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/text/AnyText.h"

namespace client {

class PCKeyBoard_Set;

class PCKeyBoard_Set_Child : public Component {
public:
    Ref<AnyText> showName, keyCodeName;
    Ref<Button> btn;
    std::string WeiZhiDingTxt = "未指定";  // for no key
    std::string MaoHao = "：";             // behind the action's name

    void SetData(const PCKeyBoard::Model& model, PCKeyBoard_Set& parent, int index);
    void Refresh();
    void Click();
    void Start() override;

    BOOST_DESCRIBE_CLASS(PCKeyBoard_Set_Child, (Component), (showName, keyCodeName, btn, WeiZhiDingTxt, MaoHao, Click),
                         (), ())

private:
    PCKeyBoard::Model model_;
    Ref<PCKeyBoard_Set> parent_;
    int index_ = 0;
};

class PCKeyBoard_Set : public Component {
public:
    // "keyExists" with the binding that has the key already, "keyRplace" when the row has one, else "keyBind".
    using LuaCallback = Delegate<void(const std::string& what, const std::string& json)>;

    Strong<TextAsset> DefaultJson;
    Ref<SceneObject> ZheZhao;         // the mask
    std::vector<int> SkipCode;        // keys that can't be chosen
    Ref<PCKeyBoard_Set_Child> child;  // a row's template
    Ref<Transform> contain;

    void BindLua(LuaCallback callback) { callback_ = std::move(callback); }
    // False: the scripts have decided against it.
    void SetIsInLua(bool value) { state_ = value ? State::ScriptsDecide : State::Rests; }
    void OnKeyChangeExec();  // and for it
    void RefreahBindShow();
    void SaveConfig();
    void UseDefaultConfig();
    void CloseZheZhao();
    void Click(int index);

    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(PCKeyBoard_Set, (Component),
                         (DefaultJson, ZheZhao, SkipCode, child, contain, BindLua, SetIsInLua, OnKeyChangeExec,
                          RefreahBindShow, SaveConfig, UseDefaultConfig, CloseZheZhao),
                         (), ())

private:
    void OnKey(const KeyEvent& event);
    void OnKeyChangeInput(int keycode);
    void Save(const PCKeyBoard::Models& chosen) const;
    void Tell(const std::string& what, const std::string& json = {});
    void AskScripts(const std::string& what, const std::string& json = {});

    enum class State { Rests, WaitsForKey, ScriptsDecide };  // the mask is there while it waits

    PCKeyBoard::Models list;
    std::vector<Ref<PCKeyBoard_Set_Child>> children;
    LuaCallback callback_;
    int tmpIndex = 0, tmpKeyCode = 0;
    float time = 0;  // of the last key that was taken
    State state_ = State::Rests;
};

// Shows the key of one action, wherever a screen mentions it.
class PCKeyMapName : public Component, public IPCKeyMapNameRefresh {
public:
    Ref<AnyText> tmp;  // that of its own object when none is set
    std::string key;
    bool AutoSetActive = true;
    Ref<SceneObject> SetActiveObj;  // its own object when none is set
    void Refresh() override;
    void Awake() override;
    void OnDestroy() override;
    BOOST_DESCRIBE_CLASS(PCKeyMapName, (Component), (tmp, key, AutoSetActive, SetActiveObj), (), ())
};

}  // namespace client
