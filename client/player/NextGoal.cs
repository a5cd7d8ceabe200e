namespace Korvo.Game.Player;

using Korvo.Engine;
using Korvo.Game.DTO;
using static Korvo.Game.Player.CityHouse.UpgradeStatus;

/// <summary>Something that the player can pay with materials: a building, a technology or a hero's star.</summary>
public interface IGoal
{
    string GoalName { get; }
    ContentReference GoalIcon { get; }

    /// <summary>The level that the player gets for <see cref="GoalPrice"/>.</summary>
    int GoalLevel { get; }
    List<ItemBase> GoalPrice { get; }
}

/// <summary>The player's next goal, and the materials that are still missing for it.</summary>
public sealed record NextGoal(IGoal Goal, List<ItemBase> Missing)
{
    public string Name => Goal.GoalName;
    public ContentReference Icon => Goal.GoalIcon;
    public int Level => Goal.GoalLevel;

    /// <summary>Null if the goal is not a building.</summary>
    public CityHouse House => Goal as CityHouse;
    public bool IsReady => Missing.Count == 0;

    /// <summary>
    /// The missing materials for a narrow row. If there are three or more, coins are left out, because the player
    /// cannot craft them.
    /// </summary>
    public List<ItemBase> MissingInShort =>
        Missing.Count < 3 ? Missing : Missing.FindAll(part => part.ItemId != PlayerCurrencies.SOFT);

    /// <summary>
    /// The sort key for the suggested buildings; the lowest one is suggested. First come buildings whose requirements
    /// are met, and among them those that lack materials. Otherwise, a shorter upgrade time is better, and then fewer
    /// missing materials.
    /// </summary>
    (bool MustWait, bool IsReady, int Time, int Lacks) Rank =>
        (!House.IsRequirementsComplete, IsReady, House.UpgradeTime, Missing.Count);

    /// <summary>Returns the building to upgrade next; null if nothing is left to build.</summary>
    public static NextGoal FindForBuildings(List<CityHouse> houses, PlayerCurrencies currencies) =>
        houses
            .Where(house => house is { IsUpgradeAvailable: true, UpgradePrice: [_, ..] } && house.Status != Upgrading)
            .Select(house => Create(house, currencies))
            .MinBy(next => next.Rank);

    public static NextGoal Create(IGoal goal, PlayerCurrencies currencies) =>
        new(goal, goal.GoalPrice.FindAll(part => !currencies.IsHave(part.ItemId, part.ItemCount)));
}
