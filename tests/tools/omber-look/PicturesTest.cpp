/*
 * Checks that cutting a picture keeps the size asked for, and that sprites and rigs are found by
 * file name in a passing folder.
 */
#include <gtest/gtest.h>

#include "engine/io/Files.h"
#include "omber-look/Comparison.h"
#include "omber-look/Sprites.h"

using namespace Engine;
using testing::ElementsAre;

namespace {

TEST(Pictures, PartMayReachBeyondThePicture) {
    Pixels picture(4, 3);
    picture.At(3, 2)[0] = 7;
    const Pixels part = Look::Cut(picture, {2, 1, 5, 4});
    EXPECT_EQ(part.width, 5);
    EXPECT_EQ(part.height, 4);
    // The cut starts at (2, 1), so the pixel at (3, 2) lands on (1, 1).
    EXPECT_EQ(part.At(1, 1)[0], 7);
    EXPECT_EQ(Look::Cut(picture, {9, 9, 2, 2}).data, Pixels(2, 2).data);
}

TEST(Pictures, SpritesAreFoundByWordsTheKitFirst) {
    const PassingFolder folder;
    for (const char* name :
         {"tab.pixels", "tab.json", "characters/h1.pixels", "button.pixels", "rigs/h1.json", "rigs/h1.json.0.pixels"}) {
        const std::string path = folder.Path() + "/art/" + name;
        Files::CreateFolder(Files::FolderOf(path));
        // Empty files will do, as the searches here go by names.
        Files::Write(path, "");
    }
    EXPECT_THAT(Look::FindSprites(folder.Path(), {}), ElementsAre("button", "tab", "characters/h1"));
    const std::string words[] = {"h1", "tab"};
    // The order of the words does not matter: "tab" still comes first.
    EXPECT_THAT(Look::FindSprites(folder.Path(), words), ElementsAre("tab", "characters/h1"));
    EXPECT_THAT(Look::FindRigs(folder.Path(), words), ElementsAre("h1"));
}

}  // namespace
