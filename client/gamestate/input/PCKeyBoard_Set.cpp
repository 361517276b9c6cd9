// The panel in which the player chooses keys. The scripts decide whether an assigned key or action may be changed.
#include "client/gamestate/input/PCKeyBoard_Set.h"

#include "engine/core/Attempt.h"
#include "engine/core/Instantiate.h"
#include "engine/core/Lists.h"
#include "engine/core/Time.h"
#include "engine/files/Files.h"
#include "engine/json/Records.h"

namespace client {
namespace {

// Seconds after a choice in which the next press is ignored, so that a key that is still held isn't taken again.
constexpr float keyPause = 0.2f;

}  // namespace

// ---- a row of the panel

void PCKeyBoard_Set_Child::SetData(const PCKeyBoard::Model& model, PCKeyBoard_Set& parent, int index) {
    model_ = model;
    parent_ = &parent;
    index_ = index;
    Refresh();
}

void PCKeyBoard_Set_Child::Refresh() {
    if (showName) showName->SetText(model_.showName + MaoHao);
    if (keyCodeName)
        keyCodeName->SetText(model_.keycode == 0 ? WeiZhiDingTxt : PCKeyBoard::GetCodeName(model_.keycode));
}

void PCKeyBoard_Set_Child::Start() {
    if (btn) btn->onClick.Add({this, &PCKeyBoard_Set_Child::Click});
}

void PCKeyBoard_Set_Child::Click() {
    if (parent_) parent_->Click(index_);
}

// ---- the panel

void PCKeyBoard_Set::Awake() {
    time = Time::time();
    PCKeyBoard::GenCustomSettingModel();
    list = PCKeyBoard::CustomSettingList();
    Input::keyEvents.Add({this, &PCKeyBoard_Set::OnKey});
}

void PCKeyBoard_Set::Start() {
    for (int i = 0; child && i < int(list.size()); ++i) {
        PCKeyBoard_Set_Child& row = Instantiate(*child, {.parent = contain.get()});
        row.SetName(std::to_string(i));
        row.transform().SetLocalScale(Vec3::one);
        row.transform().SetLocalPosition(Vec3::zero);
        row.SetData(list[size_t(i)], *this, i);
        children.push_back(&row);
    }
}

void PCKeyBoard_Set::Click(int index) {
    if (state_ == State::ScriptsDecide) return;  // the scripts are still deciding about another row
    state_ = State::WaitsForKey;
    if (ZheZhao) ZheZhao->SetActive(true);
    tmpIndex = index;
}

void PCKeyBoard_Set::OnKey(const KeyEvent& event) {
    if (!activeAndEnabled() || state_ != State::WaitsForKey || !event.down || Time::time() - time < keyPause) return;
    if (event.code != KeyCode::Escape && Contains(SkipCode, int(event.code))) return;
    state_ = State::Rests;
    if (event.code == KeyCode::Escape) return;
    time = Time::time();
    OnKeyChangeInput(int(event.code));
}

void PCKeyBoard_Set::Tell(const std::string& what, const std::string& json) {
    if (callback_) callback_(what, json);
}

void PCKeyBoard_Set::AskScripts(const std::string& what, const std::string& json) {
    if (!callback_) return;  // nobody would decide
    state_ = State::ScriptsDecide;
    if (!Attempt("the choice of a key", [&] { Tell(what, json); })) state_ = State::Rests;
}

void PCKeyBoard_Set::OnKeyChangeInput(int keycode) {
    tmpKeyCode = keycode;
    auto taken = std::find_if(list.begin(), list.end(),
                              [keycode](const PCKeyBoard::Model& each) { return each.keycode == keycode; });
    if (taken != list.end()) {
        AskScripts("keyExists", WriteJson(*taken));
    } else if (At(list, tmpIndex).keycode != 0) {
        AskScripts("keyRplace");
    } else {
        Tell("keyBind");
        OnKeyChangeExec();
    }
}

void PCKeyBoard_Set::OnKeyChangeExec() {
    for (PCKeyBoard::Model& model : list)
        if (model.keycode == tmpKeyCode) model.keycode = 0;
    At(list, tmpIndex).keycode = tmpKeyCode;
    RefreahBindShow();
    state_ = State::Rests;
}

void PCKeyBoard_Set::RefreahBindShow() {
    for (size_t i = 0; i < std::min(children.size(), list.size()); ++i)
        if (children[i]) children[i]->SetData(list[i], *this, int(i));
}

void PCKeyBoard_Set::Save(const PCKeyBoard::Models& chosen) const {
    PCKeyBoard::Models all = PCKeyBoard::PersonModels();
    // The player's choices for actions that this panel doesn't list are kept.
    std::erase_if(all, [this](const PCKeyBoard::Model& own) {
        return std::ranges::find(list, own.key, &PCKeyBoard::Model::key) != list.end();
    });
    all.insert(all.end(), chosen.begin(), chosen.end());
    WriteAtomically(PCKeyBoard::GetPersonConfigSavePath(), PCKeyBoard::WriteModels(all));
    PCKeyBoard::RefreshKeyCodeMap();
    PCKeyBoard::GenCustomSettingModel();  // updates the labels in other windows
}

void PCKeyBoard_Set::SaveConfig() {
    Save(list);
    RefreahBindShow();
}

void PCKeyBoard_Set::UseDefaultConfig() {
    const PCKeyBoard::Models usual = PCKeyBoard::ParseModels(DefaultJson ? std::string(DefaultJson->text()) : "");
    Save(usual);
    list = usual;
    RefreahBindShow();
}

void PCKeyBoard_Set::CloseZheZhao() {
    if (state_ == State::WaitsForKey) state_ = State::Rests;
    if (ZheZhao) ZheZhao->SetActive(false);
}

void PCKeyBoard_Set::Update() {
    if (state_ != State::WaitsForKey && ZheZhao && ZheZhao->activeSelf()) CloseZheZhao();
}

// A hidden panel doesn't take the next key. It no longer waits for the scripts either, since their question to the player
// may have been closed together with the panel.
void PCKeyBoard_Set::OnDisable() {
    state_ = State::Rests;
    CloseZheZhao();
}

void PCKeyBoard_Set::OnDestroy() {
    Input::keyEvents.Remove({this, &PCKeyBoard_Set::OnKey});
    PCKeyBoard::GenCustomSettingModel();  // discards key bindings that weren't saved
}

// ---- labels in other windows that show a key

void PCKeyMapName::Awake() {
    if (!tmp) tmp = sceneObject().GetComponent<AnyText>();
    PCKeyMapNameList.push_back(this);
    Refresh();
    if (!SetActiveObj) SetActiveObj = &sceneObject();
    if (AutoSetActive) SetActiveObj->SetActive(true);
}

void PCKeyMapName::OnDestroy() {
    std::erase(PCKeyMapNameList, static_cast<IPCKeyMapNameRefresh*>(this));
}

void PCKeyMapName::Refresh() {
    for (const PCKeyBoard::Model& model : PCKeyBoard::CustomSettingList()) {
        if (model.key != key) continue;
        if (tmp) tmp->SetText(PCKeyBoard::GetCodeName(model.keycode));
        return;
    }
}

}  // namespace client
