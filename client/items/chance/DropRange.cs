namespace Korvo.Game.DTO;

using Korvo.Core;

/// <summary>The chance of a reward, rounded to whole per cent, and its lowest and highest count.</summary>
public readonly record struct DropRange(float Chance, int Min, int Max)
{
    public DropRange(ChanceShortItemDto dto)
        : this(MathF.Round(dto.DropChance * 100), dto.MinCount, dto.MaxCount) { }

    public bool IsCertain => Min == Max;

    /// <summary>Whether to show the count. It is hidden for a single piece.</summary>
    public bool IsCountShown => !IsCertain || Min > 1;

    /// <param name="rangeFormat">The format for a range: {0} is the lowest count, {1} the highest.</param>
    public string Format(string rangeFormat) => Localization.Format(IsCertain ? "{0:N0}" : rangeFormat, Min, Max);
}
