namespace Korvo.Game.DTO;

using Korvo.Core;
using Korvo.Logging;

/// <summary>
/// One characteristic of a hero, a worker, a piece or a spell as it is shown, and how it compares with the same one of
/// another.
/// </summary>
public sealed class CharacteristicItem : IComparable<CharacteristicItem>
{
    const string PLAIN_FORMAT = "{0}";

    /// <summary>One value, or those of the characteristics that this one is composed of.</summary>
    public List<float> Values = [];

    /// <summary>The other one's own list, or null.</summary>
    public List<float> CompareValues;

    /// <summary>Whether only the other one has this characteristic.</summary>
    public bool IsCreatedForCompare;
    public bool UseCompareValuesForResult;
    public bool IsNeedReplaceValueByLabel;

    /// <summary>It comes on top of what is there already, and is shown with a plus.</summary>
    public bool IsAddition;

    /// <summary>Turns the server's value into the one that is shown; null if they are the same.</summary>
    public Func<float, float> OverrideFunc;

    /// <summary>A smaller value is shown as a larger one.</summary>
    public bool IsOverrideFunctionInverted;

    string _minMaxFormat;
    float _minValue;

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
                return Shown(Values[0]);
            VantorLog.LogError(
                LogCategory.PLAYER_STATE,
                "CharacteristicItem.Values not seted. Characteristic " + (Config == null ? "config is null" : Config.Id)
            );
            return 0;
        }
    }

    public int IntValue => (int)FloatValue;

    [Unused]
    public int[] IntValuesArray => [.. Values.Select(value => (int)Shown(value))];

    public string FormattedValue => (IsAddition ? "+" : "") + WriteValue();

    string WriteValue()
    {
        string value = GetFormatValue(Values, ignoreFormat: false);
        return IsHaveMinMaxValues
            ? _minMaxFormat.Translate(GetFormatValue([_minValue], ignoreFormat: true), value)
            : value;
    }

    /// <summary>How large the difference is, without its sign.</summary>
    public string FormattedCompareResult =>
        Format(
            DisplayFormat,
            [ShownDifference == 0 ? "" : Math.Abs(ShownDifference).ToString("#,0.##", Localization.Culture)]
        );

    public string SignedCompareResult => IsCompareActive ? CompareSign + FormattedCompareResult : "";
    string CompareSign => IsCompareResultPositive ? "+" : "−";

    public bool IsCompareActive => GetCompareResult() != 0;
    public bool IsCompareResultPositive => ShownDifference > 0;
    public bool IsCompareResultBetter =>
        IsCompareResultPositive == (Config.UpgradeDirection == UpgradeDirection.HighestBetter);

    /// <summary>Neither this one nor the one that it is compared with has anything to show.</summary>
    public bool IsDefaultValue => Values.Concat(CompareValues ?? []).All(value => value == Config.DefaultValue);

    bool IsCompared => Values is { Count: > 0 } && CompareValues is { Count: > 0 };
    float ShownDifference => IsCompared ? Round(Shown(CompareValues[0]) - Shown(Values[0])) : 0;
    string DisplayFormat =>
        string.IsNullOrEmpty(Config.DisplayFormatKey) ? PLAIN_FORMAT : Config.DisplayFormatKey.Translate();

    public void SetOverrideFunc(Func<float, float> func, bool isInverted)
    {
        OverrideFunc = func;
        IsOverrideFunctionInverted = isInverted;
    }

    /// <summary>Its value lies between these two.</summary>
    /// <param name="minMaxFormat">A key, since the language may change.</param>
    public void SetMinMax(float min, float max, string minMaxFormat)
    {
        _minValue = min;
        _minMaxFormat = minMaxFormat;
        Values.Add(max);
    }

    /// <summary>The higher order stands first.</summary>
    public int CompareTo(CharacteristicItem other) => other.Config.SortOrder.CompareTo(Config.SortOrder);

    float GetCompareResult() => IsCompared ? Round(Values[0] - CompareValues[0]) : 0;

    string GetFormatValue(List<float> values, bool ignoreFormat)
    {
        if (IsNeedReplaceValueByLabel && Config.IsCanBeReplacedByLabel)
        {
            bool isIncreased = IsOverrideFunctionInverted ? FloatValue < 0 : FloatValue > 0;
            return (isIncreased ? "characteristic.increased" : "characteristic.decreased").Translate();
        }
        if (UseCompareValuesForResult && IsCompared)
            values = CompareValues;
        if (string.IsNullOrEmpty(Config.DisplayFormatKey))
            return string.Join(' ', values.Select(Shown));
        return Format(
            ignoreFormat ? PLAIN_FORMAT : DisplayFormat,
            [.. values.Select(value => OverrideFunc?.Invoke(value) ?? Round(value))]
        );
    }

    float Shown(float value) => OverrideFunc?.Invoke(value) ?? value;

    static float Round(float value) => (float)Math.Round(value, 2);

    /// <summary>
    /// A format for more values than there are, as that of a span is for a difference, leaves them bare.
    /// </summary>
    static string Format(string format, object[] values) =>
        format.Contains($"{{{values.Length}") ? string.Join(' ', values) : Localization.Format(format, values);
}
