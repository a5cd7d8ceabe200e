namespace Korvo.GrindBattles;

using Korvo.Game.DTO;

/// <summary>The amount of a material that the planned battles yield, or that is missing if none is sure to.</summary>
public sealed record GrindResourceInfo(bool IsCanBeGrinded, ChanceShortItemDto Resource);
