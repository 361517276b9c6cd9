#include "client/frame/base/WeakPtr.h"

#include "client/common/components/RefBrisk.h"
#include "client/frame/base/RefList.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

using testing::ElementsAre;

struct Pooled {
    int id = 0;
};

struct Counter : RefObject {
    int deleted = 0;
    void DeleteSelf() override { ++deleted; }
};

}  // namespace

TEST(WeakPtr, CleaningAPointerEmptiesAllItsSharedCopies) {
    TestWorld world;
    Pooled creature{5};
    auto owners = std::make_shared<WeakPtr<Pooled>>(&creature), mine = owners;
    EXPECT_EQ(mine->Object()->id, 5);
    owners->Clean();
    EXPECT_TRUE(WeakPtrUtls::IsNullOrEmpty(mine));
    EXPECT_EQ(mine->Object(), nullptr);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("please use IsValid to check If Object Valid"));
    EXPECT_FALSE(WeakPtrUtils::IsValid(std::shared_ptr<WeakPtr<Pooled>>()));

    WeakPtr<Pooled> none(nullptr);
    EXPECT_TRUE(none.IsVaild());
    EXPECT_FALSE(none.IsVaildSafe());
    EXPECT_FALSE(none.IsVaild());
}

TEST(RefHolder, WeakPointerIsInvalidAfterDestruction) {
    TestWorld world;
    Register<RefHolder>("RefHolder");
    RefHolder& holder = SceneObject::Create("a").AddComponent<RefHolder>();
    std::shared_ptr<RefHolderPtr> pointer = holder.ThisWeakPtr();
    EXPECT_EQ(pointer->Object(), &holder);
    holder.KillSelf();
    world.Frame(0.1f);
    EXPECT_FALSE(pointer->IsVaild());
}

TEST(RefBriskList, ListCountsItsReferences) {
    TestWorld world;
    Register<RefBrisk>("RefBrisk");
    RefBrisk& a = SceneObject::Create("a").AddComponent<RefBrisk>();
    RefBrisk& b = SceneObject::Create("b").AddComponent<RefBrisk>();
    RefBriskList list;
    list.Add(a);
    EXPECT_FALSE(list.Remove(b));
    EXPECT_EQ(b.ReferencedCount(), 0);
    list.Add(b);
    DestroyImmediate(b);
    EXPECT_TRUE(list.Remove(a));
    EXPECT_EQ(a.ReferencedCount(), 0);
    list.Clear();
}

TEST(RefList, ContainersHoldReferencesToTheirItems) {
    Counter a, b;
    RefList<Counter> list;
    list.Add(a);
    list.Add(a);
    list.TryAdd(a);
    list.Insert(0, b);
    EXPECT_EQ(a.ReferencedCount(), 2);
    list.Set(0, &b);
    EXPECT_EQ(b.deleted, 0) << "the new item must be referenced before the old one is released";
    list.Remove(a);
    EXPECT_EQ(a.deleted, 1);
    RefList<Counter> copy;
    copy.CopyFrom(list);
    list.Clear();
    EXPECT_EQ(b.ReferencedCount(), 1);
    RefDictionary<int, Counter> table;
    table[1] = &b;
    copy.Clear();
    EXPECT_EQ(b.deleted, 0);
    table[1] = &a;
    EXPECT_EQ(b.deleted, 1);
}

}  // namespace client
