namespace Korvo.Protocol;

using Korvo.Const;
using Korvo.Game.DTO;

/// <summary>What investments take.</summary>
public static class InvestmentRules
{
    /// <summary>The level of the town hall that opens investments.</summary>
    public static ShortItemDto Requirement => ItemType.BUILD.Of(HousesConst.TOWN_HALL_HOUSE, 6);

    /// <summary>What so many stages of a level have cost.</summary>
    public static long Paid(this InvestmentLevelConfig level, int stages) => level.StagesCost.Take(stages).Sum();
}
