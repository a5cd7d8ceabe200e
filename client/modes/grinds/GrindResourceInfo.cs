namespace Korvo.GrindBattles;

using Korvo.Game.DTO;

/// <summary>
/// The amount of a material that the planned battles yield. If no battle is sure to yield the material, this is the
/// missing amount.
/// </summary>
public sealed record GrindResourceInfo(bool IsCanBeGrinded, ChanceShortItemDto Resource);
