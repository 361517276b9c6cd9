#include "client/ui/text/LinkMarkup.h"

#include <gtest/gtest.h>

namespace client {
namespace {

TEST(LinkMarkupTest, LinksAreFoundInMarkup) {
    struct Case {
        const char *text, *name, *color, *value;
    };
    for (const Case& each : {Case{"a <a;Sword;#ff0000;ZhuangBeiId,5;/> b", "Sword", "#ff0000", "ZhuangBeiId,5"},
                             {"<a;;red;;/>", "", "red", ""},
                             {"<a;Moon Blade;light blue;7;/>", "Moon Blade", "light blue", "7"},
                             {"<a;x;c;no value;1;/>", "x", "c;no value", "1"},
                             {"<a;剑;绿;a;b;/>;/>", "剑", "绿", "a;b"},
                             {"<a;x;c;\u00A0;1;/>", "x", "c;\u00A0", "1"}}) {
        const std::optional<LinkMarkup> link = LinkMarkup::Find(each.text);
        ASSERT_TRUE(link) << each.text;
        EXPECT_EQ(link->name, each.name) << each.text;
        EXPECT_EQ(link->color, each.color) << each.text;
        EXPECT_EQ(link->value, each.value) << each.text;
    }
    for (const char* none :
         {"", "<a;", "<a;x", "<a;x;;/>", "<a;x;red;/>", "<a;x;red;1;/", "<a;x;red;1 ;/>", "a;x;c;v;/>"})
        EXPECT_FALSE(LinkMarkup::Find(none)) << none;
    const std::string two = "<a;x;r;1;/><a;y;g;2;/>";
    EXPECT_EQ(LinkMarkup::Find(two, LinkMarkup::Find(two)->end)->name, "y");
}

TEST(LinkMarkupTest, ImagesAreFoundInMarkup) {
    struct Case {
        const char *text, *size, *options, *animation;
    };
    for (const Case& each : {Case{"a<quad size=26 ani=12 />b", "26", "ani=12 ", "12"},
                             {"<quad size=25 width=1.4 ani=7/>", "25", "ani=7", "7"},
                             {"<quad size=.5% ani=a btn=wave txt=Hi />", ".5%", "ani=a btn=wave txt=Hi ", "a"},
                             {"I <3 you <quad size=1 ani=2/>", "1", "ani=2", "2"},
                             {"<quad size=20/> and <quad size=26 ani=3/>", "26", "ani=3", "3"}}) {
        const std::optional<ImageMarkup> image = ImageMarkup::Find(each.text);
        ASSERT_TRUE(image) << each.text;
        EXPECT_EQ(image->size, each.size) << each.text;
        EXPECT_EQ(image->options, each.options) << each.text;
        EXPECT_EQ(image->animation, each.animation) << each.text;
    }
    for (const char* none : {"<quad size=26 />", "<quad size=x ani=1/>", "<quad size=26ani=1/>", "<quad size=26 ani=/>",
                             "<quad size=26 ani=1>", "<quad size=26 ani=1"})
        EXPECT_FALSE(ImageMarkup::Find(none)) << none;
}

}  // namespace
}  // namespace client
