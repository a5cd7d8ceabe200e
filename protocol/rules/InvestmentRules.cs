namespace Korvo.Protocol;

using Korvo.Const;
using Korvo.Game.DTO;

/// <summary>The requirement and the prices of clan investments.</summary>
public static class InvestmentRules
{
    /// <summary>The level of the town hall at which investments open.</summary>
    public static ShortItemDto Requirement => ItemType.BUILD.Of(HousesConst.TOWN_HALL_HOUSE, 6);

    /// <summary>The price of the first stages of a level.</summary>
    public static long GetPaidAmount(this InvestmentLevelConfig level, int stages) =>
        level.StagesCost.Take(stages).Sum();
}
