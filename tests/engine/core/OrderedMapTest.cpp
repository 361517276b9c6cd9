#include "engine/core/OrderedMap.h"

#include <gmock/gmock.h>

#include "engine/core/Lists.h"

namespace engine {

using testing::ElementsAre;

template <class Map>
static std::vector<std::string> Keys(const Map& map) {
    std::vector<std::string> keys;
    for (auto& [key, value] : map) keys.push_back(key);
    return keys;
}

TEST(OrderedMapTest, MapKeepsInsertionOrder) {
    OrderedMap<std::string, int> map{{"c", 1}, {"a", 2}, {"b", 3}};
    map["a"] = 7;
    map["d"];
    EXPECT_TRUE(map.Remove("c"));
    EXPECT_FALSE(map.Remove("c"));
    map["c"] = 9;
    EXPECT_THAT(Keys(map), ElementsAre("a", "b", "d", "c"));
    EXPECT_EQ(map.At("a"), 7);
    EXPECT_THROW(map.At("x"), KeyNotFound);
    EXPECT_THROW(map.Add("a", 1), DuplicateKey);
    EXPECT_EQ(OrderedMap(map), map);
}

TEST(OrderedMapTest, MapMayChangeWhileItIsIterated) {
    OrderedMap<std::string, std::string> map;
    for (int i = 0; i < 50; ++i) map.Add(std::to_string(i), "value " + std::to_string(i));
    std::vector<std::string> seen;
    for (auto& [key, value] : map) {
        seen.push_back(key);
        map.Remove(key);
        map.Remove(std::to_string(std::stoi(key) + 1));
        for (int i = 0; i < 10; ++i) map["new" + key + std::to_string(i)];
        EXPECT_EQ(value, "value " + key) << "a removed entry stays readable during the loop";
    }
    EXPECT_EQ(seen.size(), 25u) << "every other entry was removed before its turn, new ones aren't visited";
    EXPECT_EQ(map.size(), 250u);
    for (auto& entry : map) {
        map = {{"again", ""}};
        EXPECT_EQ(entry.first, "new00");
    }
    EXPECT_THAT(Keys(map), ElementsAre("again"));
}

TEST(ListsTest, MergeSortLosesNothingWithInconsistentComparisons) {
    std::vector<int> list;
    for (int i = 0; i < 1000; ++i) list.push_back(i * 7919 % 1000);
    auto loose = list;
    MergeSort(list, std::less<>());
    EXPECT_TRUE(std::is_sorted(list.begin(), list.end()));
    MergeSort(loose, [](int a, int b) { return a % 3 != b % 3 || a < b; });
    std::sort(loose.begin(), loose.end());
    EXPECT_EQ(loose, list) << "sorting lost or changed an element";
}

TEST(ListsTest, NullPointersAreRemovedAndInvalidIndexesThrow) {
    std::vector<std::shared_ptr<int>> list{nullptr, std::make_shared<int>(1), nullptr, std::make_shared<int>(2)};
    RemoveDead(list);
    EXPECT_EQ(*At(list, 1), 2);
    EXPECT_THROW(At(list, 2), OutOfRange);
    EXPECT_THROW(At(list, -1), OutOfRange);
}

}  // namespace engine
