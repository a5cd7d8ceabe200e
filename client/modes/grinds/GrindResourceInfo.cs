namespace Korvo.GrindBattles;

using Korvo.Game.DTO;

/// <summary>
/// How much of a material the planned runs bring; or how much is lacking, if no expedition is sure to bring it.
/// </summary>
public sealed record GrindResourceInfo(bool IsCanBeGrinded, ChanceShortItemDto Resource);
