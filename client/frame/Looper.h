// Calls the services of the framework each frame, in the order in which they were added.
//
//     Looper& looper = Looper::Create();            // on "[Runtime]ManagerRoot", which survives scene changes
//     looper.AddLoopAble(std::make_unique<ObjectLookupUpdater>(1.0f));
//     looper.AddLoopAble(MsgDispatcher::Instance());
//
// If a service throws, the services behind it aren't called in this frame.
#pragma once

#include "client/Common.h"
#include "client/frame/ILoopAble.h"
#include "engine/core/SceneObject.h"

namespace client {

class ManagerRoot : public Component {
public:
    static ManagerRoot& Create();
    // Returns the object on which the looper was created, or null before `Create`.
    static Transform* GetRoot() { return _root.get(); }
    static SceneObject& GetOrCreate();

    BOOST_DESCRIBE_CLASS(ManagerRoot, (Component), (), (), ())

private:
    static inline Ref<Transform> _root;
};

class Looper : public Component {
public:
    static Looper& Create();

    void AddLoopAble(std::shared_ptr<ILoopAble> service) { m_LoopAbles.push_back(std::move(service)); }
    // For services that live as long as the process.
    void AddLoopAble(ILoopAble& service) { AddLoopAble(std::shared_ptr<ILoopAble>(std::shared_ptr<void>(), &service)); }

    void Start() override { ForEach(&ILoopAble::OnStart); }
    void Update() override { ForEach(&ILoopAble::OnUpdate); }
    void LateUpdate() override { ForEach(&ILoopAble::OnLateUpdate); }
    void FixedUpdate() override { ForEach(&ILoopAble::OnFixedUpdate); }
    void OnDestroy() override { ForEach(&ILoopAble::OnDestroy); }

    BOOST_DESCRIBE_CLASS(Looper, (Component), (), (), ())

private:
    // A service that is added during the loop is called in the same loop.
    void ForEach(void (ILoopAble::*operation)()) {
        for (size_t i = 0; i < m_LoopAbles.size(); ++i) (m_LoopAbles[i].get()->*operation)();
    }

    std::vector<std::shared_ptr<ILoopAble>> m_LoopAbles;
};

}  // namespace client
