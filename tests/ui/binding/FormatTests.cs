/*
 * Checks how values become text, and how a view compares a value with a target to decide whether
 * it is visible. Formatting goes through a small probe that sets the fields of a text view and
 * calls its ApplyFormat, so no window or template is needed. Texts and separators come from the
 * static Localization, which the constructor fills and Dispose resets around each test.
 */
namespace Korvo.Tests.UI;

using Korvo.Core;
using Korvo.Protocol;
using Korvo.UI;

[Collection(nameof(SingleClientCollection))]
public sealed class FormatTests : IDisposable
{
    /// <summary>
    /// Derives from the view to reach its format fields and ApplyFormat. Each call sets all three
    /// fields, so nothing is left over from the call before.
    /// </summary>
    sealed class Probe : FormattedTextDataView
    {
        public string Show(object value, FormatType type, string pattern = "", bool parse = false)
        {
            _formatType = type;
            _customFormat = pattern;
            _parseLocalization = parse;
            return ApplyFormat(value);
        }
    }

    readonly Probe _probe = new();

    public FormatTests()
    {
        Localization.Init(DeviceLanguage.English);
        // Makes keys such as "datetime.timer.days_short" with the text "d" for the units of time,
        // and the keys "a" to "d" with their capitals for the patterns.
        string texts = Json.Write(
            new
            {
                Dict = new[] { "days=d", "hours=h", "minutes=m", "seconds=s" }
                    .Select(t => new { Key = $"datetime.timer.{t.Split('=')[0]}_short", Value = t.Split('=')[1] })
                    .Concat("abcd".Select(c => new { Key = $"{c}", Value = $"{char.ToUpper(c)}" })),
            }
        );
        Localization.UpdateLocale(texts, texts, texts);
    }

    /// <summary>
    /// The localization is shared by the whole process, so a language changed in one test would
    /// otherwise reach the next.
    /// </summary>
    public void Dispose() => Localization.Reset();

    /// <summary>
    /// ShortDigits starts to shorten at 10000 and cuts toward zero: 12345 is 12.345 thousand and
    /// becomes "12.34K", and the negative becomes "-12.34K". ExtraShortDigits rounds down instead,
    /// so -1500 is -1.5 thousand and becomes "-2K". T is the largest unit, so 2000000000000000
    /// stays at 2000T. The smallest long is included because it has no positive counterpart.
    /// </summary>
    [Theory]
    [InlineData(FormatType.ShortDigits, 9999, "9999")]
    [InlineData(FormatType.ShortDigits, 10000, "10K")]
    [InlineData(FormatType.ShortDigits, 10050, "10.05K")]
    [InlineData(FormatType.ShortDigits, 12345, "12.34K")] // Further digits are cut off.
    [InlineData(FormatType.ShortDigits, 999999, "999.99K")]
    [InlineData(FormatType.ShortDigits, 1000000, "1M")]
    [InlineData(FormatType.ShortDigits, -12345, "-12.34K")]
    [InlineData(FormatType.ShortDigits, 2000000000000000, "2000T")]
    [InlineData(FormatType.ShortDigits, long.MinValue, "-9223372.03T")]
    [InlineData(FormatType.ShortDigitsOneNumberAfterPoint, 1050000, "1M")]
    [InlineData(FormatType.ExtraShortDigits, 999, "999")]
    [InlineData(FormatType.ExtraShortDigits, 1999, "1K")]
    [InlineData(FormatType.ExtraShortDigits, -1500, "-2K")]
    [InlineData(FormatType.FullDigits, 1234567, "1,234,567")]
    [InlineData(FormatType.None, 1234567, "1234567")]
    [InlineData(FormatType.Custom, 1234567, "+1234567", "+{0}")]
    [InlineData(FormatType.Custom, 1234567, "+1,234,567", "+{0:N0}")]
    [InlineData(FormatType.TimeShort, 90000000, "01:00")]
    public void Numbers_are_formatted_by_type_and_pattern(
        FormatType type,
        long value,
        string text,
        string pattern = ""
    ) => Assert.Equal(text, _probe.Show(value, type, pattern));

    [Fact]
    public void Only_full_digits_use_the_separators_of_the_language()
    {
        // German writes 12,34 and 12.345, so a short number that followed the language would show
        // a comma here.
        Localization.ChangeLanguage(DeviceLanguage.German);
        Assert.Equal("12.34K", _probe.Show(12345, FormatType.ShortDigits));
        Assert.Equal("12.345", _probe.Show(12345, FormatType.FullDigits));
    }

    /// <summary>
    /// Takes the largest unit that is not zero and the next one that is not zero. In "1.00:20:00"
    /// the hours are skipped, which gives "1d 20m", and in "2.05:03:00" the minutes are dropped. A
    /// span of zero still shows "0s" and not an empty text.
    /// </summary>
    [Theory]
    [InlineData("2.05:03:00", "2d 5h")]
    [InlineData("1.00:00:00", "1d")]
    [InlineData("1.00:20:00", "1d 20m")]
    [InlineData("03:00:15", "3h 15s")]
    [InlineData("01:00:00", "1h")]
    [InlineData("00:45:10", "45m 10s")]
    [InlineData("00:00:30", "30s")]
    [InlineData("00:00:00", "0s")]
    public void Remaining_time_is_shown_in_at_most_two_units(string span, string text) =>
        Assert.Equal(text, _probe.Show(TimeSpan.Parse(span), FormatType.RemainingTimeShort));

    /// <summary>
    /// The key "d" has a text too, but "[d]" stays as it is because three keys have been replaced
    /// before it.
    /// </summary>
    [Fact]
    public void Patterns_take_values_and_up_to_three_texts()
    {
        // The text of the key "a" is "A", and so on.
        Assert.Equal("A B C [d] 12K", _probe.Show(12000, FormatType.CustomShort, "[a] [b] [c] [d] {0}", parse: true));
        // Each element is shortened on its own before it goes into the pattern: 3 stays and 10000
        // becomes "10K".
        Assert.Equal(
            "3 of 10K",
            _probe.Show(new List<int> { 3, 10000 }, FormatType.CustomCollectionShort, "{0} of {1}")
        );
        Assert.Equal("", _probe.Show(3, FormatType.CustomCollection, "{0}")); // 3 is no collection.
    }

    /// <summary>
    /// In the last case the first pass turns 5s into "A 5s", and the second puts that whole text in
    /// place of {0}, which gives "A A 5s".
    /// </summary>
    [Theory]
    [InlineData(FormatType.RemainingTimeShort, "[a] {0}", "A 5s")]
    [InlineData(FormatType.CustomTimeShort, "in {0}", "in 5s")]
    [InlineData(FormatType.CustomTimeShort, "[a] {0}", "A A 5s")] // A pattern with text keys is applied twice.
    public void A_pattern_can_surround_a_remaining_time(FormatType type, string pattern, string text) =>
        Assert.Equal(text, _probe.Show(TimeSpan.FromSeconds(5), type, pattern, parse: pattern.Contains('[')));

    /// <summary>
    /// Data that is no number makes MoreThan false instead of failing. The range leaves out 0 but
    /// includes its upper end, so 10 of 10 is true. Equal compares texts with their case, so "True"
    /// is not "true".
    /// </summary>
    [Theory]
    [InlineData(ComparisonExpression.MoreThan, "3", "0", true)]
    [InlineData(ComparisonExpression.MoreThan, "abc", "0", false)]
    [InlineData(ComparisonExpression.MoreThan, "2.5", "0", true)]
    [InlineData(ComparisonExpression.MoreThen0AndLessOrEqualThan, "0", "10", false)]
    [InlineData(ComparisonExpression.MoreThen0AndLessOrEqualThan, "10", "10", true)]
    [InlineData(ComparisonExpression.StringIsNullOrEmpty, "", "True", true)]
    [InlineData(ComparisonExpression.Equal, "True", "true", false)]
    public void Comparisons_accept_numbers_and_texts(
        ComparisonExpression expression,
        string data,
        string target,
        bool result
    ) => Assert.Equal(result, ObjectVisibleDataView.GetCompareResult(expression, data, target));
}
