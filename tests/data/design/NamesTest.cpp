/*
 * Checks two helpers that work on text: the rules that make one id or name out of another, and the
 * trie that finds and hides words. Both tests run a table through the code, with one row for one
 * input and its expected result. What doesn't fit a row, such as a rule with a second argument or
 * an input that must throw, is checked after the loop.
 */
#include <gtest/gtest.h>

#include "data/design/AssetNameRule.h"
#include "data/design/WordTrie.h"
#include "engine/core/Error.h"

namespace Tavrin::Omber {
namespace {

using namespace AssetNameRule;

TEST(AssetNameRule, MakesOneNameOfAnother) {
    struct Case {
        std::string (*rule)(std::string_view);
        std::string from, to;
    };
    // Suffixes count by rule: _a1 stays in a prefab name but is dropped for the UI offset, while
    // _skin turns s2 into s3. An empty result means that the id has no match, as for event_01.
    const Case cases[] = {
        {AssetIdToPrefabName, "h0123s5", "h0123s5"},
        {AssetIdToPrefabName, "h0123c1", "h0123c1"},
        {AssetIdToPrefabName, "h0123s1_a1", "h0123s1_a1"},
        {AssetIdToPrefabName, "h0123s2_skin", "h0123s3"},
        {AssetIdToPrefabName, "door", "door"},
        {AssetIdToSecondPrefabName, "h0123s3", "h0123c3"},
        {AssetIdToSecondPrefabName, "h0123c3", "h0123s3"},
        {AssetIdToSDImageName, "h0123s2_skin", "h0123s3_SD"},
        {AssetIdToAvatarImageName, "h0123s2_skin", "h0123s3_normal"},
        {AssetIdToUIOffsetName, "h0123s5_a1", "h0123s5_UIOffset"},
        {EnemyAssetIdToSDImageName, "e0042s1", "e0042s1_SD"},
        {FullAssetIdToAssetId, "h0123s3_skin", "h0123s3"},
        {FullAssetIdToAssetId, "h0123s3", "h0123s3"},
        {QuestIdToMainQuestId, "tutorial_001_001", "tutorial_001_001"},
        {QuestIdToMainQuestId, "tutorial_001a_001b", "tutorial_001a_001"},
        {QuestIdToMainQuestId, "char_h0123_002b", "char_h0123_002"},
        {QuestIdToMainQuestId, "event_01", ""},
        {FindFirstMatchMainQuestChapter, "main_001b_002", "main_001b"},
        {FindFirstMatchMainQuestChapter, "main_01", ""},
        {FindFirstMatchCharacterQuestChapter, "char_h0123_001a", "char_h0123"},
        {AssetIdToCharacterNameTermKey, "h0123s3", "CharacterName/h0123"},
        {AssetIdToCharacterNameTermKey, "h01", ""},
        {AssetIdToCharacterNameIncludesRankTermKey, "h0123s3_skin", "h0123s3"},
        {AssetIdToCharacterNameIncludesRankTermKey, "h0123", "h0123"},
        {ActorAssetNameToQuestId, "main_001_002_levelactor", "main_001_002"},
    };
    for (const Case& c : cases) EXPECT_EQ(c.rule(c.from), c.to) << c.from;
    // Both calls pass 1, yet the figure's name gets s3 and the asset id s1.
    EXPECT_EQ(AssetIdToFigureSpriteName("h0123", 1), "h0123s3_figure");
    EXPECT_EQ(ModelIdToAssetId("h0123", 1), "h0123s1");
    EXPECT_TRUE(IsAssetNameSymbolValid("a b"));
    EXPECT_FALSE(IsAssetNameSymbolValid(" "));
    // An id without its rank part makes these two throw.
    EXPECT_THROW(AssetIdToSDImageName("h0123"), Engine::Exception);
    EXPECT_THROW(GetRankFromAssetId("h0123"), Engine::Exception);
}

TEST(WordTrie, HidesWordsInATextOfTheSameLength) {
    struct Case {
        std::vector<std::string> words;
        std::string text, shown;
    };
    // The longer word wins, overlapping words hide their whole stretch, and case matters. One mark
    // stands for one UTF-16 unit, not one byte: the emoji is a surrogate pair and gets two.
    const Case cases[] = {
        {{"ab", "abc"}, "xabcx", "x***x"},
        {{"ab", "bc"}, "abc", "***"},
        {{"bad"}, "Bad", "Bad"},
        {{"bad"}, "badge", "***ge"},
        {{"abc"}, "ab", "ab"},
        {{"abc", ""}, "", ""},
        {{"懶蟲"}, "不是懶蟲！", "不是**！"},
        {{"\U0001F634"}, "a\U0001F634", "a**"},
    };
    for (const Case& c : cases) {
        WordTrie<int> trie;
        for (const std::string& word : c.words) trie.Add(word, 0);
        EXPECT_EQ(trie.Filter(c.text, '*'), c.shown);
    }
    WordTrie<int> trie;
    // The second Add of a word changes nothing: Find still gives 1.
    trie.Add("abc", 1);
    trie.Add("abc", 2);
    ASSERT_TRUE(trie.Find("abc"));
    EXPECT_EQ(*trie.Find("abc"), 1);
    EXPECT_FALSE(trie.Find("ab"));
}

}  // namespace
}  // namespace Tavrin::Omber
