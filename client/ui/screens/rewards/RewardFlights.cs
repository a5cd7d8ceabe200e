namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player.Items;
using Korvo.Game.Rewards;

/// <summary>Sends the items of a reward to their counters, if the reward wants that.</summary>
static class RewardFlights
{
    extension(FlyItemComponent fly)
    {
        public void FlyAllFrom(RectTransform start, RewardData reward) => Fly(fly, reward.Travellers, _ => start);

        /// <summary>Each from its own icon in a list; one that has none stays.</summary>
        public void FlyEachFrom(Transform icons, RewardData reward) => fly.FlyEachFrom(icons, reward.Travellers);

        /// <inheritdoc cref="FlyEachFrom(FlyItemComponent, Transform, RewardData)"/>
        public void FlyEachFrom(Transform icons, List<ItemBase> items) =>
            Fly(fly, items, index => icons.OrNull()?.Children.ElementAtOrDefault(index) as RectTransform);
    }

    extension(RewardData reward)
    {
        List<ItemBase> Travellers => reward is { IsNeedCreateFlyItems: true, Rewards: { } items } ? items : [];
    }

    // A boost has neither picture nor counter.
    static void Fly(FlyItemComponent fly, List<ItemBase> items, Func<int, RectTransform> startOf)
    {
        foreach (var (index, item) in items.Index())
            if (item is not BoostBaseItem && startOf(index) is { IsAlive: true } start)
                fly.CreateFlyingItem(item, item, start);
    }
}
