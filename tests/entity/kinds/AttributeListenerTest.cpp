// Windows that show an entity's attributes.
#include "client/entity/kinds/OtherPlayer.h"
#include "client/figures/windows/CSGUIEntityAttributeListener.h"
#include "client/figures/windows/WindowTypes.h"
#include "client/gui/GUITypes.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/entity/kinds/KindsWorld.h"

namespace client {
namespace {

struct AttributeListenerTest : testing::Test {
    KindsWorld world;
    template <class T>
    T& Window() {
        RegisterInterfaceTypes();
        RegisterGUITypes();
        RegisterWindowTypes();
        SceneObject& window = SceneObject::Create("window");
        const auto part = [&](auto& field) {
            using Part = std::remove_reference_t<decltype(*field)>;
            SceneObject& made = SceneObject::Create("part", &window.transform());
            if constexpr (std::is_same_v<Part, Text>)
                field = &made.AddComponent<Text>();
            else
                field = &made.AddComponent<CSGUIProgressbar>([](CSGUIProgressbar& bar) { bar.Max = 1000; });
        };
        return window.AddComponent<T>([&](T& listener) {
            part(listener.m_HPBar);
            part(listener.m_MPBar);
            part(listener.m_HPBarValue);
            part(listener.m_LevelValue);
        });
    }
};

TEST_F(AttributeListenerTest, WindowShowsTheAttributesOfItsCurrentTargetOnly) {
    auto& window = Window<CSGUIEntityAttributeListener>();
    Creature& other = world.MakePerson<OtherPlayer>(TYPE_OTHER_PLAYER, {32, 0, 34}, [](actor_attr& record) {
        record.set_hp(100);
        record.set_maxHP(200);
        record.set_mp(5);
        record.set_maxMP(10);
        record.set_level(3);
    });
    window.SetTarget(other.handle());
    EXPECT_EQ(window.m_HPBar->Value(), 500);
    EXPECT_EQ(window.m_MPBar->Value(), 500);
    EXPECT_EQ(window.m_LevelValue->text(), "3");
    other.EntityAttr()->SetULong(creature_def::P_HP, 50, true);
    other.EntityAttr()->SetInt(creature_def::P_LEVEL, 4, true);
    EXPECT_EQ(window.m_HPBarValue->text(), "50");
    EXPECT_EQ(window.m_LevelValue->text(), "4");
    Creature& wolf = world.Make<Monster>(TYPE_MONSTER, {32, 0, 36});
    window.SetTarget(wolf.handle());
    EXPECT_EQ(window.m_HPBarValue->text(), "100");
    other.EntityAttr()->SetULong(creature_def::P_HP, 60, true);
    EXPECT_EQ(window.m_HPBarValue->text(), "100");
    DestroyImmediate(window.sceneObject());
    wolf.EntityAttr()->SetULong(creature_def::P_HP, 60, true);
}

TEST_F(AttributeListenerTest, PlayerWindowWaitsForThePlayer) {
    PlayerAvatarControl::SetPlayerAvatar(nullptr);
    auto& window = Window<CSGUIPlayerAttributeListener>();
    world.Frames(2);
    EXPECT_EQ(window.m_HPBarValue->text(), "");
    PlayerAvatarControl::SetPlayerAvatar(&world.player);
    world.Frames(2);
    EXPECT_EQ(window.m_HPBarValue->text(), "100");
    EXPECT_THROW(window.SetTarget(3), NotImplemented);
}

}  // namespace
}  // namespace client
