// The panel in which players choose their keys, with a row for each action. The scripts decide whether an assigned key
// or action may be changed.
//
// A click on a row shows a mask and waits for a key. Escape cancels. New keys take effect only once they are saved.
#pragma once

#include "client/gamestate/input/PCKeyBoard.h"
#include "client/ui/display/OnlyWhileShown.h"
#include "engine/input/Input.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/text/AnyText.h"

namespace client {

class PCKeyBoard_Set;

class PCKeyBoard_Set_Child : public Component {
public:
    Ref<AnyText> showName, keyCodeName;
    Ref<Button> btn;
    std::string WeiZhiDingTxt = "未指定";  // shown for an action without a key
    std::string MaoHao = "：";             // appended to the action's name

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

class PCKeyBoard_Set : public Component, public OnlyWhileShown {
public:
    // Called when the player has chosen a key for an action. `what` is "keyExists" if the key is already in use, and
    // `json` then contains the binding that uses it. Otherwise `what` is "keyRplace" if the action already has another
    // key, or "keyBind" if it has none.
    using LuaCallback = Delegate<void(const std::string& what, const std::string& json)>;

    Strong<TextAsset> DefaultJson;
    Ref<SceneObject> ZheZhao;         // shown while the panel waits for a key
    std::vector<int> SkipCode;        // keys that can't be chosen
    Ref<PCKeyBoard_Set_Child> child;  // a row's template
    Ref<Transform> contain;

    void BindLua(LuaCallback callback) { callback_ = std::move(callback); }
    // The scripts call SetIsInLua(false) to reject the new key and OnKeyChangeExec() to accept it.
    void SetIsInLua(bool value) { state_ = value ? State::ScriptsDecide : State::Rests; }
    void OnKeyChangeExec();
    void RefreahBindShow();
    void SaveConfig();
    void UseDefaultConfig();
    void CloseZheZhao();
    void Click(int index);

    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDisable() override;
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

    // in WaitsForKey, `ZheZhao` is shown until the player presses a key
    enum class State { Rests, WaitsForKey, ScriptsDecide };

    PCKeyBoard::Models list;
    std::vector<Ref<PCKeyBoard_Set_Child>> children;
    LuaCallback callback_;
    int tmpIndex = 0, tmpKeyCode = 0;
    float time = 0;  // time of the last accepted key
    State state_ = State::Rests;
};

// Label that shows the key of one action, for use in any window.
class PCKeyMapName : public Component, public IPCKeyMapNameRefresh {
public:
    Ref<AnyText> tmp;  // shows the key; defaults to the text on the same object
    std::string key;
    bool AutoSetActive = true;
    Ref<SceneObject> SetActiveObj;  // activated by Awake if AutoSetActive is set; defaults to this object
    void Refresh() override;
    void Awake() override;
    void OnDestroy() override;
    BOOST_DESCRIBE_CLASS(PCKeyMapName, (Component), (tmp, key, AutoSetActive, SetActiveObj), (), ())
};

}  // namespace client
