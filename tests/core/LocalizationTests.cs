/*
 * Checks how Localization loads text tables, falls back for missing texts, chooses plural forms
 * and formats numbers. Its state is static, so the tests share it, and Dispose resets it after
 * each one. A test usually selects a language, loads tables made by CreateTextTable, and then
 * reads texts by key or formats a pattern directly. Invalid tables and patterns throw nothing;
 * they are counted through _log.
 */
namespace Korvo.Tests.Core;

using Korvo.Core;

public class LocalizationTests : IDisposable
{
    readonly LogRecorder _log = LogRecorder.StartRecording();

    /// <summary>
    /// The language, the texts and DisableLocalization are static, so without this a test would
    /// pass them on to the next one.
    /// </summary>
    public void Dispose() => Localization.Reset();

    /// <summary>
    /// Turns "a=1" into {"Key":"a","Value":"1"} inside the "Dict" array; without entries the array
    /// is empty. Nothing is escaped, and only the first two parts around "=" are used, so an entry
    /// must not contain a quote, a backslash or a second "=".
    /// </summary>
    static string CreateTextTable(params string[] entries) =>
        $$"""{"Dict":[{{string.Join(',', entries.Select(e => e.Split('=')).Select(e => $$"""{"Key":"{{e[0]}}","Value":"{{e[1]}}"}"""))}}]}""";

    /// <summary>Loads these texts, with empty tables for the other two sources.</summary>
    static void LoadTexts(params string[] entries) =>
        Localization.UpdateLocale(CreateTextTable(entries), CreateTextTable(), CreateTextTable());

    [Fact]
    public void Changing_the_language_replaces_only_translated_texts()
    {
        Localization.Init(DeviceLanguage.English);
        LoadTexts("hello=Hello", "bye=Bye");

        Localization.ChangeLanguage(DeviceLanguage.Russian);
        // Only "hello" is translated. "bye" keeps the text that was loaded for English, so
        // changing the language must not clear the table.
        LoadTexts("hello=Привет");
        Assert.Equal("ru_RU", Localization.CurrentLanguage.LanguageCode);
        Assert.Equal("ru", Localization.CurrentLanguage.LanguageCodeTwoLetters);
        Assert.Equal("Привет", "hello".Translate());
        Assert.Equal("Bye", "bye".Translate());
    }

    [Fact]
    public void Later_tables_override_earlier_ones_and_invalid_ones_are_skipped()
    {
        // Within one call, the third table wins over the second and the second over the first: "a"
        // becomes 3 and "b" becomes 4.
        Localization.UpdateLocale(CreateTextTable("a=1", "b=2"), CreateTextTable("a=3"), CreateTextTable("b=4"));
        // The first table is not JSON and the second is empty, which gives one log record each.
        // The third is still loaded, so "a" becomes 5, while "b" keeps its 4 from the previous
        // call.
        Localization.UpdateLocale("<html>", "", CreateTextTable("a=5"));
        Assert.Equal("5", Localization.Text("a"));
        Assert.Equal("4", Localization.Text("b"));
        Assert.Equal(2, _log.Records.Count);
        Assert.Contains("INIT ERROR |Locale json is empty!", _log.Records);
    }

    [Fact]
    public void A_missing_text_shows_its_key_and_the_word_null()
    {
        // There are two spaces: one follows the key, the other belongs to " null".
        Assert.Equal("no.key  null", Localization.Text("no.key"));
        // A null key counts as an empty one, so only the two spaces and the word remain.
        Assert.Equal("  null", Localization.Text(null));

        // Despite its name, this argument keeps the key, and removes " null".
        Assert.Equal("no.key ", "no.key".Translate(showUnfoundKey: false));
    }

    [Fact]
    public void Developers_can_see_keys_instead_of_texts()
    {
        // The text is loaded, so the key in the result comes from the switch and not from a
        // missing text.
        Localization.UpdateSystemLocale(CreateTextTable("key=Text"));
        Localization.DisableLocalization = true;
        Assert.Equal("key", Localization.Text("key"));
    }

    /// <summary>
    /// Each row has a language, a pattern and the numbers expected for each form, as "form:
    /// numbers" separated by "; ". Where a number has several parts, the last decides: in Russian
    /// "20/21" takes "one" because of 21, although 20 alone takes "many". Digits inside a tag do
    /// not count. A Russian or Turkish row with two forms follows the English rule, so 21 takes
    /// "other" there.
    /// </summary>
    [Theory]
    [InlineData(DeviceLanguage.English, "{0:one|other}", "one: 1; other: 0 2 11 21 101 1.5")]
    [InlineData(DeviceLanguage.German, "{0:one|other}", "one: 1; other: 0 2 11 21 101 1,5")]
    [InlineData(DeviceLanguage.Spanish, "{0:one|other}", "one: 1; other: 0 2 11 21 101 1,5")]
    [InlineData(DeviceLanguage.Italian, "{0:one|other}", "one: 1; other: 0 2 11 21 101 1,5")]
    [InlineData(DeviceLanguage.Portuguese, "{0:one|other}", "one: 1; other: 0 2 11 21 101 1,5")]
    [InlineData(DeviceLanguage.French, "{0:one|other}", "one: 0 1 1,5; other: 2 11 21 101")]
    [InlineData(
        DeviceLanguage.Russian,
        "{0:one|few|many}",
        "one: 1 21 101; few: 2 4 22 104 1,5; many: 0 5 11 12 14 20 111 112"
    )]
    [InlineData(
        DeviceLanguage.Ukrainian,
        "{0:one|few|many}",
        "one: 1 21 101; few: 2 4 22 104 1,5; many: 0 5 11 12 14 20 111 112"
    )]
    [InlineData(
        DeviceLanguage.Polish,
        "{0:one|few|many}",
        "one: 1; few: 2 4 22 104 1,5; many: 0 5 11 12 14 20 21 101 112"
    )]
    [InlineData(DeviceLanguage.Czech, "{0:one|few|other}", "one: 1; few: 2 4 1,5; other: 0 5 11 12 21 22 104")]
    [InlineData(DeviceLanguage.Turkish, "other", "other: 0 1 2 5")]
    [InlineData(DeviceLanguage.Korean, "other", "other: 0 1 2 5")]
    // A language that lacks a text shows the English one.
    [InlineData(DeviceLanguage.Russian, "{0:one|other}", "one: 1; other: 0 2 21")]
    [InlineData(DeviceLanguage.Turkish, "{0:one|other}", "one: 1; other: 0 2 21")]
    // Numbers in the form in which players see them.
    [InlineData(
        DeviceLanguage.Russian,
        "{0:one|few|many}",
        "one: 2\u00a0351 20/21 <color=#222222>1</color>; few: 2\u202f352 12,3 5–4; many: 1K 2.5M +10 -5"
    )]
    [InlineData(DeviceLanguage.English, "{0:one|other}", "one: x1 1/1; other: 2,001 1K 1.1K 1,001 many")]
    // More digits than a decimal can have.
    [InlineData(DeviceLanguage.English, "{0:one|other}", "other: 1,000,000,000,000,000,000,000,000,000,000")]
    public void Plural_forms_follow_the_rules_of_the_language(DeviceLanguage language, string pattern, string numbers)
    {
        // Only the language is set, no texts are loaded, because Format gets its pattern directly.
        Localization.ChangeLanguage(language);
        foreach (string group in numbers.Split("; "))
        {
            // For example, "few: 2 4" gives the form "few" and the numbers "2 4".
            string[] parts = group.Split(": ");
            foreach (string number in parts[1].Split(' '))
                Assert.Equal($"{number} {parts[0]}", Localization.Format("{0} " + pattern, number));
        }
    }

    [Fact]
    public void Values_use_the_format_of_the_language_and_invalid_texts_stay_unchanged()
    {
        Localization.ChangeLanguage(DeviceLanguage.German);
        Localization.UpdateSystemLocale(
            CreateTextTable("gold={0:N0} Gold, {1} {1:Tag|Tage}, {2}", "short={1} Tage", "open={0 Tage")
        );
        // German groups thousands with a point, the 1 selects "Tag", and the null argument leaves
        // nothing behind.
        Assert.Equal("2.355 Gold, 1 Tag, ", "gold".Translate(2355, 1, null));
        Assert.Equal("1,5 Gold", Localization.Format("{0} Gold", 1.5f));
        // The text asks for a second argument, but only one is passed. Like the unclosed brace in
        // "open", this returns the raw text and adds one log record.
        Assert.Equal("{1} Tage", "short".Translate(1));
        Assert.Equal("{0 Tage", "open".Translate(1));
        Assert.Equal(2, _log.Records.Count);
    }

    [Fact]
    public void Loading_tips_keep_the_order_in_which_they_were_added()
    {
        // The tip with number 2 is added first, so the result shows that the number in the key
        // does not sort the tips.
        Localization.UpdateSystemLocale(CreateTextTable("loading_tip_2=b", "other=x", "loading_tip_1=a"));
        // Loading a known key again replaces its text but keeps its place, so "c" stands where "b"
        // was.
        Localization.UpdateSystemLocale(CreateTextTable("loading_tip_2=c"));
        Assert.Equal(["c", "a"], Localization.GetLocalesWithKey("loading_tip"));
    }

    [Fact]
    public void Every_language_has_a_valid_culture_for_numbers_and_dates()
    {
        foreach (var (language, code) in Localization.ALL_LANGUAGES)
        {
            Localization.ChangeLanguage(language);
            // The name must not contain a country that does not exist, because some systems reject it.
            Assert.Equal(code == "en_EN" ? "en" : code.Replace('_', '-'), Localization.Culture.Name);
            // The narrow space is hardly visible between two digits in the game's font.
            const char NarrowSpace = '\u202F';
            // With a million, the number has two group separators. In French, the culture data of
            // many systems uses the narrow space for them.
            Assert.DoesNotContain(NarrowSpace, Localization.Format("{0:N0}", 1234567));
        }
    }

    [Fact]
    public void Unsupported_languages_are_replaced_by_English()
    {
        // The settings store these numbers, so they must not change. 11 is the last one.
        Assert.Equal(DeviceLanguage.Korean, Localization.GetLanguageByIndex(11));
        // Indexes past either end give English instead of an exception.
        Assert.Equal(DeviceLanguage.English, Localization.GetLanguageByIndex(12));
        Assert.Equal(DeviceLanguage.English, Localization.GetLanguageByIndex(-1));
        // Russian has index 0, so a result of 0 does not mean that a language was not found.
        // Unsupported languages give 1, the index of English.
        Assert.Equal(0, Localization.GetIndexByLanguage(DeviceLanguage.Russian));
        Assert.Equal(1, Localization.GetIndexByLanguage(DeviceLanguage.English));

        // The game has no Chinese texts.
        Assert.Equal(1, Localization.GetIndexByLanguage(DeviceLanguage.Chinese));
        Localization.Init(DeviceLanguage.Chinese);
        Assert.Equal(DeviceLanguage.English, Localization.CurrentLanguage.Language);
    }

    [Fact]
    public void The_sorted_languages_are_available_once_all_texts_are_loaded()
    {
        Localization.ChangeLanguage(DeviceLanguage.Russian);
        // The sorted list does not exist yet, which is reported as -1.
        Assert.Equal(-1, Localization.GetCurrentLanguageIndexFromSortedDictionary());

        // Even three empty tables count as loaded texts, so this is enough to build the list.
        LoadTexts();
        // Czech, English, French, German, Italian, Korean, Polish and Portuguese come first.
        Assert.Equal(8, Localization.GetCurrentLanguageIndexFromSortedDictionary());
        // The list is searched in both directions, from code to name and from name to code. An
        // unknown value gives an empty text, not null.
        Assert.Equal("Russian", Localization.GetLocalKeyByCodeFromSortedDictionary("ru_RU"));
        Assert.Equal("", Localization.GetLocalKeyByCodeFromSortedDictionary("zh-CN")); // There are no Chinese texts.
        Assert.Equal("ru_RU", Localization.GetLocalKeyByStringFromSortedDictionary("Russian"));
        Assert.Equal("", Localization.GetLocalKeyByStringFromSortedDictionary("Klingon"));
    }
}
