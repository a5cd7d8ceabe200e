namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using static Korvo.Game.Player.CityHouse.UpgradeStatus;

/// <summary>The building that the player will want to raise next, and what he still lacks for it.</summary>
public sealed record NextBuilding(CityHouse House, List<ItemBase> Missing)
{
    public bool IsReady => Missing.Count == 0;

    /// <summary>
    /// First come those that may be raised now: what lacks something, and of these what is built quickest and lacks least.
    /// </summary>
    (bool MustWait, bool IsReady, int Time, int Lacks) Rank =>
        (!House.IsRequirementsComplete, IsReady, House.UpgradeTime, Missing.Count);

    /// <summary>Null if there is nothing left to build.</summary>
    public static NextBuilding Among(List<CityHouse> houses, PlayerCurrencies currencies) =>
        houses
            .Where(house => house is { IsUpgradeAvailable: true, UpgradePrice: [_, ..] } && house.Status != Upgrading)
            .Select(house => new NextBuilding(
                house,
                house.UpgradePrice.FindAll(part => !currencies.IsHave(part.ItemId, part.ItemCount))
            ))
            .MinBy(next => next.Rank);
}
