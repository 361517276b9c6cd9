#include "client/frame/base/RefObject.h"

#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct Record : RefObject {
    int deleted = 0;
    void DeleteSelf() override { ++deleted; }
};

TEST(RefObject, ObjectIsDeletedOnceWithItsLastOwner) {
    TestWorld world;
    Record record;
    {
        CountedPtr<RefObject> first(&record), second = first;
        EXPECT_EQ(record.ReferencedCount(), 2);
    }
    EXPECT_EQ(record.deleted, 1);
    record.Release();
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("released more often than retained")));
    EXPECT_EQ(record.deleted, 1);
    EXPECT_EQ(record.ReferencedCount(), 0) << "a surplus release must not affect the next use";
}

TEST(RefObject, DelayedReleaseKeepsObjectsThatGetANewOwner) {
    Record taken, left;
    TestWorld world;
    ReleaseLater(CountedPtr<Record>(&taken));
    ReleaseLater(CountedPtr<Record>(&left));
    world.Frame(0.09f);
    EXPECT_EQ(left.deleted, 0);
    CountedPtr<Record> owner(&taken);
    world.Frame(0.02f);
    EXPECT_EQ(left.deleted, 1);
    EXPECT_EQ(taken.deleted, 0);
    EXPECT_EQ(taken.ReferencedCount(), 1);
}

}  // namespace
}  // namespace client
