namespace Korvo.Game.Craft;

using Korvo.Const;
using Korvo.Game.Player;
using Korvo.UI;

/// <summary>One tab of the craft screen: a building with its recipes.</summary>
public class TownHallBuilding : IComparable<TownHallBuilding>, INotificationBadge
{
    const int Unlisted = 1000;

    static readonly Dictionary<string, int> TabSequence = new()
    {
        [CraftStorage.ALL_BUILDINGS] = 0,
        [HousesConst.LABORATORY_HOUSE] = 1,
        [HousesConst.FORGE_HOUSE] = 2,
        [HousesConst.WORKSHOP_HOUSE] = 3,
        [HousesConst.SAWMILL_HOUSE] = 4,
        [HousesConst.MINE_HOUSE] = 5,
        [HousesConst.FARM_HOUSE] = 6,
    };

    /// <summary>Null in the tab of all buildings.</summary>
    public CityHouse House;
    public CraftData CraftData;

    public string BuildingId => House?.Type ?? CraftStorage.ALL_BUILDINGS;

    public static int GetOrderValue(string buildingType) => TabSequence.GetValueOrDefault(buildingType ?? "", Unlisted);

    public virtual int CompareTo(TownHallBuilding other)
    {
        if (other == null)
            return 1;
        int order = GetOrderValue(BuildingId).CompareTo(GetOrderValue(other.BuildingId));
        return order != 0 ? order : string.CompareOrdinal(BuildingId, other.BuildingId);
    }

    public virtual INotificationBadge BadgeInterface => CraftData;

    public virtual List<string> GetId() => CraftData.GetId();

    public virtual INotificationBadge GetParent() => CraftData.GetParent();

    public virtual void SetParent(INotificationBadge parent) => CraftData.SetParent(parent);
}

/// <summary>The tab that lists the recipes of all buildings.</summary>
public sealed class AllBuildings : TownHallBuilding;
