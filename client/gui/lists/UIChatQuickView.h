// The small chat panel: the last messages, and above them a line that runs through for what everybody should read.
//
//     panel.AddOneliner("Anna has found the Moon Blade!");
#pragma once

#include "client/gui/lists/CSGUIChatBoxList.h"
#include "client/gui/windows/CSGUIWindowBase.h"

namespace client {

class UIChatQuickView : public CSGUIWindowBase {
public:
    Ref<CSGUIChatBoxList> chatBoxList;
    Ref<SceneObject> oneLinerRoot;
    std::vector<Ref<CSGUIChatBoxBaseTMP>> oneLiner;  // two that take turns

    virtual CSGUIChatBoxList* ChatBoxList() const { return chatBoxList.get(); }
    // One after the other. Of a message's parts the fourth is its text.
    void AddOneliner(const std::string& text) { AddOneliner(Variant::List{{}, {}, {}, text}); }
    void AddOneliner(Variant::List message);
    void GetNextOneline();

    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(UIChatQuickView, (CSGUIWindowBase),
                         (chatBoxList, oneLinerRoot, oneLiner, ChatBoxList, (void(const std::string&))AddOneliner,
                          GetNextOneline),
                         (), ())

private:
    Ref<CSGUIChatBoxBaseTMP> ShowingOneLiner;
    Tween mShowTween;
    std::deque<Variant::List> oneLinerCache;
    int currentOnline = -1;  // which of both; -1: nothing runs
};

}  // namespace client
