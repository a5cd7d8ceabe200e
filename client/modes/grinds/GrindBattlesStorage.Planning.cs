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
            bool isCertain = IsCanBeGrinded(
                target,
                out long minYield,
                out long maxYield,
                out long foodPrice,
                out long goldYield,
                out var level
            );
            if (!isCertain)
            {
                plan.Add(new(IsCanBeGrinded: false, CreateRange(target, target.Value, target.Value)));
                continue;
            }

            // Battles that are already planned for another target yield this one, too.
            int battles = (int)MathF.Ceiling((float)target.Value / minYield);
            int plannedBattles = missions.GetValueOrDefault(level.MissionId);
            int additionalBattles = Math.Max(battles - plannedBattles, 0);
            missions[level.MissionId] = plannedBattles + additionalBattles;
            totalFoodCount += foodPrice * additionalBattles;
            gold += goldYield * additionalBattles;

            plan.Add(new(IsCanBeGrinded: true, CreateRange(target, battles * minYield, battles * maxYield)));
        }

        if (gold > 0 && isNeedConsiderGold)
            plan.Add(new(IsCanBeGrinded: true, CreateRange(ItemType.COIN.Of(PlayerCurrencies.SOFT), gold, gold)));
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

        // If the mission lists an item several times, only the last entry counts.
        var reward = mission?.Reward.FindLast(item => item.ItemId == priceItem.Id);
        minCount = reward?.ItemCount ?? 0;
        maxCount = minCount;
        if (reward is PlayerChanceCurrency randomAmount)
        {
            minCount = randomAmount.MinCount;
            maxCount = randomAmount.MaxCount;
        }

        goldCount = mission?.Reward.FindLast(item => item.ItemId == PlayerCurrencies.SOFT)?.ItemCount ?? 0;
        foodCount = mission?.BreadPrice?.ItemCount ?? 0;
        return minCount > 0;
    }

    static ChanceShortItemDto CreateRange(ShortItemDto item, long min, long max) =>
        new()
        {
            Item = item.Type.Of(item.Id, min),
            MinCount = (int)min,
            MaxCount = (int)max,
            DropChance = 1,
        };
}
