namespace Korvo.Engine;

using System.Globalization;

/// <summary>A length in reference units ("12") or as a fraction of the box's smaller side ("16%").</summary>
internal readonly record struct Length(float Value, bool IsFraction = false)
{
    public float ToUnits(float smallerSide) => IsFraction ? Value * smallerSide : Value;

    public static Length operator -(Length a) => a with { Value = -a.Value };

    public static bool TryParse(string text, out Length length)
    {
        bool part = text.EndsWith('%');
        bool isNumber = float.TryParse(
            part ? text[..^1] : text,
            NumberStyles.Float,
            CultureInfo.InvariantCulture,
            out float value
        );
        length = new(part ? value / 100 : value, part);
        return isNumber;
    }
}
