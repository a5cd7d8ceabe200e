/*
 * Holds one of two kinds of booster so that a single list can show and sort both. The constructor
 * used decides which property is set, and the other stays null; the display values and the
 * comparison branch on that.
 */
namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.Game.Shop;

/// <summary>
/// A boost for a building: a time scroll that the player owns, or an offer from the shop. Scrolls come first in a
/// sorted list.
/// </summary>
public sealed class BuildingBoosterWrapper : IComparable<BuildingBoosterWrapper>
{
    public BuildingBoosterWrapper(InternalStorePurchaseItem_Boost storeBooster) => StoreBooster = storeBooster;

    public BuildingBoosterWrapper(AccelerationScrollItem scrollBooster) => ScrollBooster = scrollBooster;

    public InternalStorePurchaseItem_Boost StoreBooster { get; }
    public AccelerationScrollItem ScrollBooster { get; }

    [Unused]
    public int WrapperType
    {
        get
        {
            if (StoreBooster != null)
                return 0;
            if (ScrollBooster != null)
                return 1;
            return 2;
        }
    }

    /// <summary>
    /// An offer is asked first. If its value is null, the lookup falls through to the scroll, which
    /// is null for an offer, so the result is null.
    /// </summary>
    public string Icon => StoreBooster?.Icon ?? ScrollBooster?.ItemIcon;
    public string Description => StoreBooster?.LocalizedDescription ?? ScrollBooster?.LocalizedDescription;
    public string ItemNameLocalized => StoreBooster?.ItemNameLocalized ?? ScrollBooster?.ItemNameLocalized;

    /// <summary>
    /// Two scrolls compare by ItemLevel, so level 1 comes before level 3. Two offers use their own
    /// order.
    /// </summary>
    public int CompareTo(BuildingBoosterWrapper other) =>
        (ScrollBooster, other.ScrollBooster) switch
        {
            ({ } own, { } others) => own.ItemLevel.CompareTo(others.ItemLevel),
            (not null, null) => -1,
            (null, not null) => 1,
            _ => StoreBooster?.CompareTo(other.StoreBooster) ?? 0,
        };
}
