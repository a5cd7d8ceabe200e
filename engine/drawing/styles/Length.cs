namespace Korvo.Engine;

using System.Globalization;

/// <summary>A length in reference units ("12") or as a fraction of the box's smaller side ("16%").</summary>
internal readonly record struct Length(float Value, bool IsFraction = false)
{
    public float ToUnits(float smallerSide) => IsFraction ? Value * smallerSide : Value;

    public static Length operator -(Length a) => a with { Value = -a.Value };

    public static bool TryParse(string text, out Length length)
    {
        bool isPercentage = text.EndsWith('%');
        string number = isPercentage ? text[..^1] : text;
        bool isNumber = float.TryParse(number, NumberStyles.Float, CultureInfo.InvariantCulture, out float value);
        length = new(isPercentage ? value / 100 : value, IsFraction: isPercentage);
        return isNumber;
    }
}
