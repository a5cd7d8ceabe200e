namespace Korvo.Game.Player;

using Korvo.Engine;
using Korvo.Game.DTO;
using static Korvo.Game.Player.CityHouse.UpgradeStatus;

/// <summary>What takes materials, so that the player may go and craft them: a building, a technology, a hero's star.</summary>
public interface IGoal
{
    string GoalName { get; }
    ContentReference GoalIcon { get; }

    /// <summary>The level that the price is for.</summary>
    int GoalLevel { get; }
    List<ItemBase> GoalPrice { get; }
}

/// <summary>What the player will want next, and what he still lacks for it.</summary>
public sealed record NextGoal(IGoal Goal, List<ItemBase> Missing)
{
    public string Name => Goal.GoalName;
    public ContentReference Icon => Goal.GoalIcon;
    public int Level => Goal.GoalLevel;

    /// <summary>Null for anything else than a building.</summary>
    public CityHouse House => Goal as CityHouse;
    public bool IsReady => Missing.Count == 0;

    /// <summary>What a narrow row has room for: of three or four things not the coins, which nobody crafts.</summary>
    public List<ItemBase> MissingInShort =>
        Missing.Count < 3 ? Missing : Missing.FindAll(part => part.ItemId != PlayerCurrencies.SOFT);

    /// <summary>
    /// First come those that may be raised now: what lacks something, and of these what is built quickest and lacks least.
    /// </summary>
    (bool MustWait, bool IsReady, int Time, int Lacks) Rank =>
        (!House.IsRequirementsComplete, IsReady, House.UpgradeTime, Missing.Count);

    /// <summary>The building to raise next; null if there is nothing left to build.</summary>
    public static NextGoal Among(List<CityHouse> houses, PlayerCurrencies currencies) =>
        houses
            .Where(house => house is { IsUpgradeAvailable: true, UpgradePrice: [_, ..] } && house.Status != Upgrading)
            .Select(house => For(house, currencies))
            .MinBy(next => next.Rank);

    public static NextGoal For(IGoal goal, PlayerCurrencies currencies) =>
        new(goal, goal.GoalPrice.FindAll(part => !currencies.IsHave(part.ItemId, part.ItemCount)));
}
