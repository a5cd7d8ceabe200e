namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player.Items;
using Korvo.Game.Rewards;

/// <summary>
/// Lets the items of a reward fly to their counters, if <see cref="RewardData.IsNeedCreateFlyItems"/> is set.
/// </summary>
static class RewardFlights
{
    extension(FlyItemComponent fly)
    {
        public void FlyAllFrom(RectTransform start, RewardData reward) => FlyItems(fly, reward.FlyingItems, _ => start);

        /// <summary>Each item flies from the icon with the same index. Items without an icon do not fly.</summary>
        public void FlyEachFrom(Transform icons, RewardData reward) => fly.FlyEachFrom(icons, reward.FlyingItems);

        /// <inheritdoc cref="FlyEachFrom(FlyItemComponent, Transform, RewardData)"/>
        public void FlyEachFrom(Transform icons, List<ItemBase> items) =>
            FlyItems(fly, items, index => icons.OrNull()?.Children.ElementAtOrDefault(index) as RectTransform);
    }

    extension(RewardData reward)
    {
        List<ItemBase> FlyingItems => reward is { IsNeedCreateFlyItems: true, Rewards: { } items } ? items : [];
    }

    // Boosts do not fly, because they have neither an image nor a counter.
    static void FlyItems(FlyItemComponent fly, List<ItemBase> items, Func<int, RectTransform> startOf)
    {
        foreach (var (index, item) in items.Index())
            if (item is not BoostBaseItem && startOf(index) is { IsAlive: true } start)
                fly.CreateFlyingItem(item, start);
    }
}
