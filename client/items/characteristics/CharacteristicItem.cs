namespace Korvo.Game.DTO;

using Korvo.Core;
using Korvo.Logging;

/// <summary>
/// A characteristic of a hero, a worker, an item or a spell. Formats its value, and the difference to the same
/// characteristic of another object.
/// </summary>
public sealed class CharacteristicItem : IComparable<CharacteristicItem>
{
    const string PLAIN_FORMAT = "{0}";

    /// <summary>A single value, or the values of all characteristics that this one is composed of.</summary>
    public List<float> Values = [];

    /// <summary>
    /// The values to compare with. This is the same list object as in the other characteristic. Null without a
    /// comparison.
    /// </summary>
    public List<float> CompareValues;

    /// <summary>True if this object lacks the characteristic, and only the one to compare with has it.</summary>
    public bool IsCreatedForCompare;

    /// <summary>If true, the text shows the values to compare with instead of this object's values.</summary>
    public bool UseCompareValuesForResult;

    /// <summary>Whether to show "Fast" or "Slow" instead of numbers, if the config allows this.</summary>
    public bool IsNeedReplaceValueByLabel;

    /// <summary>Converts the server's value into the one to show; null if both are the same.</summary>
    public Func<float, float> OverrideFunc;

    /// <summary>
    /// Whether a smaller value from the server is a larger one on the screen. For example, the server sends the time
    /// for a distance, and the screen shows the speed.
    /// </summary>
    public bool IsOverrideFunctionInverted;

    string _minMaxFormat;
    float _minValue;

    /// <summary>The ids of the characteristics that this one is composed of.</summary>
    public List<string> DependentCharacteristics { get; set; } = [];

    public CharacteristicDto Config
    {
        get;
        set
        {
            field = value;
            if (value is { IsDependent: true } && DependentCharacteristics.Count == 0)
                DependentCharacteristics.AddRange(value.DependsOnCharacteristics.Split(';'));
        }
    }

    public string NameLocalized => Config.Name.Translate();

    [Unused]
    public string DescriptionLocalized => Config.Description.Translate();
    public string Icon => Config.Icon;
    public bool IsHaveMinMaxValues => !string.IsNullOrEmpty(_minMaxFormat);

    public float FloatValue
    {
        get
        {
            if (Values.Count > 0)
                return ToDisplayValue(Values[0]);
            VantorLog.LogError(
                LogCategory.PLAYER_STATE,
                "CharacteristicItem.Values not seted. Characteristic " + (Config == null ? "config is null" : Config.Id)
            );
            return 0;
        }
    }

    public int IntValue => (int)FloatValue;

    [Unused]
    public int[] IntValuesArray => [.. Values.Select(value => (int)ToDisplayValue(value))];

    public string FormattedValue
    {
        get
        {
            string value = GetFormatValue(Values, ignoreFormat: false);
            return IsHaveMinMaxValues
                ? "+" + _minMaxFormat.Translate(GetFormatValue([_minValue], ignoreFormat: true), value)
                : value;
        }
    }

    // ---- comparison ----

    /// <summary>The size of the difference, without its sign.</summary>
    public string FormattedCompareResult
    {
        get
        {
            float size = Math.Abs(DisplayedDifference);
            string text = size == 0 ? "" : size.ToString("#,0.##", Localization.Culture);
            return Format(DisplayFormat, [text]);
        }
    }

    /// <summary>The difference with its sign; empty if the values are equal.</summary>
    public string SignedCompareResult =>
        DisplayedDifference == 0 ? "" : (IsCompareResultPositive ? "+" : "−") + FormattedCompareResult;

    /// <summary>Whether the server's values differ, even if the displayed ones are equal.</summary>
    public bool IsCompareActive => GetCompareResult() != 0;
    public bool IsCompareResultPositive => DisplayedDifference > 0;

    /// <summary>Selects the colour of <see cref="SignedCompareResult"/>, so it does not matter for equal values.</summary>
    public bool IsCompareResultBetter =>
        IsCompareResultPositive == (Config.UpgradeDirection == UpgradeDirection.HighestBetter);

    /// <summary>
    /// Whether all values are equal to the default, including those to compare with. Nothing is shown in this case.
    /// </summary>
    public bool IsDefaultValue => Values.Concat(CompareValues ?? []).All(value => value == Config.DefaultValue);

    bool IsCompared => Values is { Count: > 0 } && CompareValues is { Count: > 0 };

    /// <summary>
    /// How much higher the other object's first value is. An attack is therefore compared by its minimum.
    /// </summary>
    float DisplayedDifference => IsCompared ? Round(ToDisplayValue(CompareValues[0]) - ToDisplayValue(Values[0])) : 0;
    string DisplayFormat =>
        string.IsNullOrEmpty(Config.DisplayFormatKey) ? PLAIN_FORMAT : Config.DisplayFormatKey.Translate();

    public void SetOverrideFunc(Func<float, float> func, bool isInverted)
    {
        OverrideFunc = func;
        IsOverrideFunctionInverted = isInverted;
    }

    /// <summary>
    /// Shows the value as the range of a bonus, with a plus. Call this once, while the characteristic has no value yet.
    /// </summary>
    /// <param name="minMaxFormat">The key of the format, not its text, because the language may change.</param>
    public void SetMinMax(float min, float max, string minMaxFormat)
    {
        _minValue = min;
        _minMaxFormat = minMaxFormat;
        Values.Add(max);
    }

    /// <summary>Characteristics with a higher sort order come first.</summary>
    public int CompareTo(CharacteristicItem other) => other.Config.SortOrder.CompareTo(Config.SortOrder);

    /// <summary>The difference of the server's values. Only used to find out whether there is one.</summary>
    float GetCompareResult() => IsCompared ? Round(Values[0] - CompareValues[0]) : 0;

    string GetFormatValue(List<float> values, bool ignoreFormat)
    {
        if (IsNeedReplaceValueByLabel && Config.IsCanBeReplacedByLabel)
        {
            // For example, an item that reduces the time for a distance increases the hero's speed.
            bool isIncreased = IsOverrideFunctionInverted ? FloatValue < 0 : FloatValue > 0;
            return (isIncreased ? "characteristic.increased" : "characteristic.decreased").Translate();
        }
        if (UseCompareValuesForResult && IsCompared)
            values = CompareValues;

        if (string.IsNullOrEmpty(Config.DisplayFormatKey))
            return string.Join(' ', values.Select(ToDisplayValue));

        // Converted values need no rounding here: their function or their format rounds them.
        object[] shown = [.. values.Select(value => OverrideFunc?.Invoke(value) ?? Round(value))];
        return Format(ignoreFormat ? PLAIN_FORMAT : DisplayFormat, shown);
    }

    float ToDisplayValue(float value) => OverrideFunc?.Invoke(value) ?? value;

    static float Round(float value) => (float)Math.Round(value, 2);

    /// <summary>
    /// Formats the values. If the format has more placeholders than there are values, joins the values without the
    /// format. For example, the format of a range cannot show a difference.
    /// </summary>
    static string Format(string format, object[] values)
    {
        string placeholderWithoutValue = "{" + values.Length;
        return format.Contains(placeholderWithoutValue)
            ? string.Join(' ', values)
            : Localization.Format(format, values);
    }
}
