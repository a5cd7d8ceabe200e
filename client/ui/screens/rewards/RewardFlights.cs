namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Player.Items;
using Korvo.Game.Rewards;

/// <summary>Sends the items of a reward to their counters, if the reward wants that.</summary>
static class RewardFlights
{
    extension(FlyItemComponent fly)
    {
        public void FlyAllFrom(RectTransform start, RewardData reward) => Fly(fly, reward, _ => start);

        /// <summary>Each from its own icon in a list; one that has none stays.</summary>
        public void FlyEachFrom(Transform icons, RewardData reward) =>
            Fly(fly, reward, index => icons.OrNull()?.Children.ElementAtOrDefault(index) as RectTransform);
    }

    // A boost has neither picture nor counter.
    static void Fly(FlyItemComponent fly, RewardData reward, Func<int, RectTransform> startOf)
    {
        if (reward is not { IsNeedCreateFlyItems: true, Rewards: { } items }) return;
        foreach (var (index, item) in items.Index())
            if (item is not BoostBaseItem && startOf(index) is { IsAlive: true } start) fly.CreateFlyingItem(item, item, start);
    }
}
