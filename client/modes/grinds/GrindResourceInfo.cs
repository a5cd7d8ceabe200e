namespace Korvo.GrindBattles;

using Korvo.Game.DTO;

/// <summary>The amount of a material that the battles yield; if none surely yields it, the missing amount.</summary>
public sealed record GrindResourceInfo(bool IsCanBeGrinded, ChanceShortItemDto Resource);
