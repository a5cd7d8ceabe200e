namespace Korvo.Game.DTO;

using Korvo.Core;

/// <summary>How likely a reward is, in whole per cent, and how much of it there may be.</summary>
public readonly record struct DropRange(float Chance, int Min, int Max)
{
    public DropRange(ChanceShortItemDto dto)
        : this(MathF.Round(dto.DropChance * 100), dto.MinCount, dto.MaxCount) { }

    public bool IsCertain => Min == Max;

    /// <summary>A single piece needs no number.</summary>
    public bool IsWorthShowing => !IsCertain || Min > 1;

    /// <param name="span">How the least and the most stand beside each other.</param>
    public string Write(string span) => Localization.Format(IsCertain ? "{0:N0}" : span, Min, Max);
}
