/*
 * Orders the tabs of the craft screen and passes their badge calls on to CraftData. CompareTo
 * ranks each BuildingId by its position in TabSequence, which needs only House. CraftData must be
 * set before GetId, GetParent or SetParent is called.
 */
namespace Korvo.Game.Craft;

using Korvo.Const;
using Korvo.Game.Player;
using Korvo.UI;

/// <summary>A tab of the craft screen: a building with its recipes.</summary>
public class TownHallBuilding : IComparable<TownHallBuilding>, INotificationBadge
{
    const int OrderOfOthers = 1000;

    static readonly List<string> TabSequence = [CraftStorage.ALL_BUILDINGS, .. HousesConst.CraftTabs];

    /// <summary>Null for the tab of all buildings.</summary>
    public CityHouse House;
    public CraftData CraftData;

    public string BuildingId => House?.Type ?? CraftStorage.ALL_BUILDINGS;

    public static int GetOrderValue(string buildingType)
    {
        // IndexOf gives -1 for an unlisted building, which would sort it before index 0, the tab
        // of all buildings.
        int index = TabSequence.IndexOf(buildingType);
        return index >= 0 ? index : OrderOfOthers;
    }

    public virtual int CompareTo(TownHallBuilding other)
    {
        if (other == null)
            return 1;
        int order = GetOrderValue(BuildingId).CompareTo(GetOrderValue(other.BuildingId));
        // Two different unlisted buildings both rank 1000, so the ordinal comparison of their ids
        // decides.
        return order != 0 ? order : string.CompareOrdinal(BuildingId, other.BuildingId);
    }

    [Unused]
    public virtual INotificationBadge BadgeInterface => CraftData;

    public virtual List<string> GetId() => CraftData.GetId();

    public virtual INotificationBadge GetParent() => CraftData.GetParent();

    public virtual void SetParent(INotificationBadge parent) => CraftData.SetParent(parent);
}

/// <summary>The tab with the recipes of all buildings.</summary>
public sealed class AllBuildings : TownHallBuilding;
