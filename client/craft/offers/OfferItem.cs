namespace Korvo.Game.Craft;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.Tools;

/// <summary>An offer to improve the result of a craft for a price.</summary>
public sealed class OfferItem(CraftOfferDto serverData, ItemFactory itemFactory) : ICraftOffer
{
    public string Id => serverData.OfferId;

    /// <summary>The ids of the items that the offer would improve.</summary>
    public List<string> ItemId => serverData.ItemId ?? [];

    /// <summary>The items that the offer would improve, as far as the player still has them.</summary>
    public List<ItemBase> RealItems { get; private set; } = [];
    public bool IsAccepted { get; private set; }
    public bool IsClosed { get; private set; }
    public bool IsMerge => serverData.RecipeType == RecipeTypes.Merge;
    public List<ItemBase> Price => ItemBase.CreateItems(itemFactory, serverData.Price);
    public ItemBase MainPrice => Price.FirstOrDefault();
    public List<ItemBase> ImprovedRewards => ItemBase.CreateItems(itemFactory, serverData.ImprovedRewards);
    public ShortItemDto ImrovedItem => serverData.ImprovedRewards[0];

    [Unused]
    public Rarity SuggestedItemRarity => RealItems.FirstOrDefault()?.ItemRarity ?? Rarity.None;

    [Unused]
    public Rarity ImprovedItemRarity => ImprovedRewards.FirstOrDefault()?.ItemRarity ?? Rarity.None;
    public int CloseTime => serverData.CloseTime;

    [Unused]
    public int EndTime => serverData.EndTime;
    public int SecondsToEnd => TimeTools.GetSecondsUntil(TimeTools.GetLocalTime(CloseTime));

    public void InitRealItems(List<ItemBase> realItems) => RealItems = realItems;

    public void CloseOffer(bool isAccepted)
    {
        IsClosed = true;
        IsAccepted = isAccepted;
    }
}
