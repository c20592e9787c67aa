#include <gtest/gtest.h>

#include "engine/core/Error.h"
#include "engine/net/Uri.h"

using namespace Engine;

namespace {

TEST(Uri, ReadsAbsoluteAddresses) {
    const std::pair<const char*, const char*> cases[] = {
        {"HTTP://a.example", "http://a.example/"},
        {"https://a.example:8443/x/../y?k=v w#top", "https://a.example:8443/y?k=v%20w#top"},
        {"https://a.example/茶", "https://a.example/%E8%8C%B6"},
        {"https://a.example/a%2Fb", "https://a.example/a%2Fb"},
        {"market://details?id=x", "market://details/?id=x"},
        {"http://%36/", "http://0.0.0.6/"},
    };
    for (const auto& [text, canonical] : cases) EXPECT_EQ(Uri(text).Text(), canonical);
    for (const char* text : {"", "a.example/x", "/x", "http://", "http://a.example:99999/", "http://a b/", "://x"}) {
        EXPECT_THROW(Uri{text}, Exception) << text;
    }
    EXPECT_EQ(Uri("https://a.example/x?token=secret").TextWithoutQuery(), "https://a.example/x");
}

TEST(Uri, ResolvesLinks) {
    const Uri base("https://a.example/dir/page?q=1");
    const std::pair<const char*, const char*> cases[] = {
        {"next", "https://a.example/dir/next"},    {"/player/info?a=1", "https://a.example/player/info?a=1"},
        {"../up", "https://a.example/up"},         {"//b.example/x", "https://b.example/x"},
        {"http://c.example", "http://c.example/"}, {"?q=2", "https://a.example/dir/page?q=2"},
        {"", "https://a.example/dir/page?q=1"},    {"#top", "https://a.example/dir/page?q=1#top"},
    };
    for (const auto& [link, address] : cases) EXPECT_EQ(base.Resolve(link).Text(), address) << link;
}

TEST(Uri, EncodesValues) { EXPECT_EQ(Uri::Encode("a b/茶+&=~"), "a%20b%2F%E8%8C%B6%2B%26%3D~"); }

}  // namespace
