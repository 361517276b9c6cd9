#include "engine/core/Variant.h"

#include "TestWorld.h"
#include "engine/core/Errors.h"
#include "engine/math/Color.h"

namespace engine {
namespace {

TEST(VariantTest, NumbersConvertBetweenTypes) {
    EXPECT_EQ(Variant(3.9).As<int>(), 3);
    EXPECT_EQ(Variant(-1.0).As<uint8_t>(), 255);
    EXPECT_EQ(Variant(4294967301.0).As<int>(), 5);
    EXPECT_EQ(Variant(uint64_t(1) << 63).As<uint64_t>(), uint64_t(1) << 63);
    EXPECT_EQ(Variant(7).As<double>(), 7.0);
    EXPECT_EQ(Variant(true).As<bool>(), true);
    EXPECT_THROW(Variant("7").As<int>(), WrongType);
    EXPECT_THROW(Variant(1).As<std::string>(), WrongType);
    EXPECT_THROW(Variant().As<float>(), WrongType);
}

TEST(VariantTest, ObjectsAreHeldWeaklyAndListsShared) {
    TestWorld world;
    SceneObject& object = SceneObject::Create("A");
    Variant held = &object;
    EXPECT_EQ(held.As<SceneObject*>(), &object);
    EXPECT_THROW(held.As<Transform*>(), WrongType);
    DestroyImmediate(object);
    EXPECT_EQ(held.As<SceneObject*>(), nullptr);
    EXPECT_FALSE(held.isNil());

    Variant list = Variant::List{1, "two"};
    Variant same = list;
    same.list().push_back(nullptr);
    EXPECT_EQ(list.list().size(), 3u);
    EXPECT_EQ(list.ToText(), "[1, two, ]");
    EXPECT_EQ(Variant(std::vector<int>{1, 2}).As<std::vector<float>>(), (std::vector<float>{1, 2}));
}

TEST(VariantTest, ValuesOfOtherClassesAreShared) {
    auto color = std::make_shared<Color>(Color::red);
    Variant held = color;
    held.As<Color*>()->r = 0.5f;
    EXPECT_EQ(color->r, 0.5f);
    EXPECT_EQ(held.As<std::shared_ptr<const Color>>(), color);
    EXPECT_EQ(held.As<Color>().r, 0.5f);
    EXPECT_THROW(held.As<Vec2>(), WrongType);
    EXPECT_EQ(Variant(std::optional<int>()).As<std::optional<int>>(), std::nullopt);
}

}  // namespace
}  // namespace engine
