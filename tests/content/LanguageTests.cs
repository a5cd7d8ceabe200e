/*
 * Runs the builder's text checks on the real translations and on small made-up pairs. The first
 * test sends the languages in TextsStep.Languages through TextLint.FindProblems and fails if any
 * problem comes back. The two theories need no content folder: they pass literal texts to
 * TextLint.CompareTexts and TextsStep.AddNonBreakingSpaces and compare the results.
 */
namespace Korvo.Tests.Content;

using Korvo.ContentBuilder.Texts;
using Korvo.Tests.UI;

/// <summary>Finds everything that is missing or damaged in the texts of a language.</summary>
public sealed class LanguageTests
{
    /// <summary>
    /// A constant, because the arguments of InlineData must be known at compile time.
    /// </summary>
    const string Same = "is the same as in English; if this is correct, add it to the language's README";

    [Fact]
    public void Every_translation_matches_the_English_texts()
    {
        string[] problems =
        [
            .. TextsStep.Languages.SelectMany(language => TextLint.FindProblems(SourceContent.Folder, language)),
        ];
        // A comparison of texts would only show their beginning.
        Assert.True(problems.Length == 0, string.Join("\n", problems));
    }

    /// <summary>
    /// A null problem means that the pair must pass. "Arena" may stay unchanged because the test
    /// passes it as an allowed word, while an unchanged "Read" is reported. The number of forms
    /// depends on the language: two are too few in Russian, but too many in Turkish.
    /// </summary>
    [Theory]
    [InlineData("de", "Your {0}", "{0:dein Kampf|deine Kämpfe}", null)]
    [InlineData("de", "Your {0}", "Dein", "does not contain {0}")]
    [InlineData("de", "Yours", "Deine {1}", "has {1}, which is not in the English text")]
    [InlineData("ru", "{0:day|days}", "{0:день|дня}", "needs 3 forms, not 2: {0:день|дня}")]
    [InlineData("tr", "{0:day|days}", "gün", null)]
    [InlineData("tr", "{0:day|days}", "{0:gün|günler}", "needs 1 form, not 2: {0:gün|günler}")]
    [InlineData("de", "{0} days", "{0} Tage}", "has unmatched braces")]
    [InlineData("de", "<b>Read</b> <link=a>this</link>", "<link=a>Das</link> <b>lesen</b>", null)]
    [InlineData("de", "<b>Read</b> this", "<b>Lies</b> <b>das</b>", "needs the same tags as in English: </b> <b>")]
    [InlineData("de", "<b>Read</b> this", "<b>Lies</b das", "needs the same tags as in English: </b> <b>")]
    [InlineData("de", "Read", "Read", Same)]
    [InlineData("de", "{0:day|days}", "{0:day|days}", Same)]
    [InlineData("de", "Arena", "Arena", null)]
    [InlineData("de", "<b>Korvo</b> +{0}/h: OK", "<b>Korvo</b> +{0}/h: OK", null)]
    [InlineData("fr", "Read!", "Lis\u202F!", null)]
    [InlineData("ko", "Read", "읽기", null)]
    [InlineData("de", "Read", "Lies\uE123", "has a letter that is not in the game's fonts: \uE123 (U+E123)")]
    public void Faulty_translations_are_reported(string language, string english, string text, string problem) =>
        Assert.Equal(problem == null ? [] : [problem], TextLint.CompareTexts(language, english, text, ["Arena"]));

    /// <summary>
    /// U+00A0 ties "i" and "w" to the next word, even if a quotation mark stands between them. A
    /// line break after "i" is kept, and the English "A" is not tied.
    /// </summary>
    [Theory]
    [InlineData("pl", "Od deski do deski, i w domu.", "Od deski do deski, i\u00A0w\u00A0domu.")]
    [InlineData("pl", "A „w {0}” i\ndalej", "A\u00A0„w\u00A0{0}” i\ndalej")]
    [InlineData("en", "A door", "A door")]
    public void A_short_word_stays_on_one_line_with_the_next(string language, string text, string typeset) =>
        Assert.Equal(typeset, TextsStep.AddNonBreakingSpaces(language, text));
}
