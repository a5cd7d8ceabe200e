namespace Korvo.Game.Craft;

using Korvo.Game.DTO;
using Korvo.Tools;

/// <summary>The offer to take, for a price, a better result than a craft has given.</summary>
public sealed class OfferItem(CraftOfferDto serverData, ItemFactory itemFactory)
{
    public string Id => serverData.OfferId;
    /// <summary>The uids of the pieces that it would improve.</summary>
    public List<string> ItemId => serverData.ItemId ?? [];
    public bool IsAccepted { get; set; }
    public bool IsClosed { get; set; }
    public bool IsMerge => serverData.RecipeType == RecipeTypes.Merge;
    public List<ItemBase> Price => ItemBase.CreateItems(itemFactory, serverData.Price);
    public List<ItemBase> ImprovedRewards => ItemBase.CreateItems(itemFactory, serverData.ImprovedRewards);
    public ShortItemDto ImrovedItem => serverData.ImprovedRewards[0];
    public int SecondsToEnd => TimeTools.SecondsTo(TimeTools.GetLocalTime(serverData.CloseTime));
}
