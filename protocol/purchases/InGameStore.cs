/*
 * Describes shop entries as plain data, with reward, price and requirements, and can produce a
 * variant of an entry that differs only in its description.
 */
namespace Korvo.Game.Shop;

/// <summary>An entry of the shop that is paid for with the game's own currencies.</summary>
public sealed class InGameStore
{
    public string StoreKey;
    public string Icon;
    public SplitTestingContainer<List<ShortItemDto>> Reward;
    public List<ShortItemDto> BonusReward;
    public string Category;
    public string Name;

    /// <summary>The text itself, not its key.</summary>
    public string Description;
    public string VisualId;
    public string GroupId;
    public bool IsHidden;
    public string Color;
    public List<ShortItemDto> Requirements;
    public List<ShortItemDto> RequirementForce;
    public List<ShortItemDto> Price;
    public string XsollaKey;
    public string XsollaPrice;
    public InGameStoreItemType Type;
    public int SortOrder;
    public bool IsHit;

    public InGameStore WithDescription(string text)
    {
        // The clone is shallow: the lists and the Reward container stay shared with this entry, so
        // changing their contents through either object shows in both. Assigning Description
        // affects only the copy.
        var copy = (InGameStore)MemberwiseClone();
        copy.Description = text;
        return copy;
    }
}

public enum InGameStoreItemType
{
    ad = 0,
    purchase = 1,
    daily_free = 2,
    event_purchase = 3,
}
