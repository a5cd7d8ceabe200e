namespace Korvo.GrindBattles;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Remote;

// Calculates which expeditions the heroes must fight, and how often, to collect the missing materials for a craft.
public sealed partial class GrindBattlesStorage
{
    /// <summary>
    /// Returns an entry for each target. If requested, also an entry for the coins that these battles yield.
    /// </summary>
    /// <param name="missions">
    /// Receives the number of battles by mission. If a mission yields two targets, this is the higher of the two
    /// numbers.
    /// </param>
    public List<GrindResourceInfo> GetGrindResources(
        List<ShortItemDto> targetResources,
        out long totalFoodCount,
        Dictionary<string, int> missions,
        bool isNeedConsiderGold
    )
    {
        var plan = new List<GrindResourceInfo>();
        totalFoodCount = 0;
        long gold = 0;
        foreach (var target in targetResources)
        {
            if (!IsCanBeGrinded(target, out long min, out long max, out long food, out long goldPerRun, out var level))
            {
                plan.Add(new(false, Range(target, target.Value, target.Value)));
                continue;
            }
            int runs = (int)MathF.Ceiling((float)target.Value / min);
            int planned = missions.GetValueOrDefault(level.MissionId);
            int more = Math.Max(runs - planned, 0);
            missions[level.MissionId] = planned + more;
            totalFoodCount += food * more;
            gold += goldPerRun * more;
            plan.Add(new(true, Range(target, runs * min, runs * max)));
        }
        if (gold > 0 && isNeedConsiderGold)
            plan.Add(new(true, Range(ItemType.COIN.Of(PlayerCurrencies.SOFT), gold, gold)));
        return plan;
    }

    /// <summary>
    /// Returns what one battle yields and costs, in the hardest level that the heroes are sure to win. Returns false if
    /// a battle may yield none of the item, because the necessary number of battles is then unknown.
    /// </summary>
    public bool IsCanBeGrinded(
        ShortItemDto priceItem,
        out long minCount,
        out long maxCount,
        out long foodCount,
        out long goldCount,
        out GrindMissionInfo grindInfo
    )
    {
        (var mission, grindInfo, _) = fastGrindLogic.GetMissionByItem(priceItem.Id);
        var yield = mission?.Reward.FindLast(item => item.ItemId == priceItem.Id);
        var range = yield as PlayerChanceCurrency;
        minCount = range?.MinCount ?? yield?.ItemCount ?? 0;
        maxCount = range?.MaxCount ?? yield?.ItemCount ?? 0;
        goldCount = mission?.Reward.FindLast(item => item.ItemId == PlayerCurrencies.SOFT)?.ItemCount ?? 0;
        foodCount = mission?.BreadPrice?.ItemCount ?? 0;
        return minCount > 0;
    }

    static ChanceShortItemDto Range(ShortItemDto item, long min, long max) =>
        new()
        {
            Item = item.Type.Of(item.Id, min),
            MinCount = (int)min,
            MaxCount = (int)max,
            DropChance = 1,
        };
}
