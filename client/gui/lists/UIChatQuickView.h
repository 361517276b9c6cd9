// The small chat panel: the last messages, and above them a scrolling line for important announcements.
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
    std::vector<Ref<CSGUIChatBoxBaseTMP>> oneLiner;  // two lines, used in turn

    virtual CSGUIChatBoxList* ChatBoxList() const { return chatBoxList.get(); }
    // Queues an announcement. The fourth element of a message is its text.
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
    int currentOnline = -1;  // index in oneLiner; -1: no announcement is shown
};

}  // namespace client
