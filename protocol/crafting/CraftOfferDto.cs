namespace Korvo.Game.DTO;

/// <summary>An offer to exchange a crafted item for a better one, for a price. Its times are Unix seconds.</summary>
public sealed class CraftOfferDto
{
    public string OfferId;
    public List<ShortItemDto> Price;

    /// <summary>The ids of the items that the player gives back.</summary>
    public List<string> ItemId;
    public List<ShortItemDto> ImprovedRewards;
    public int CreateTime;
    public int ActivateTime;
    public int CloseTime;
    public int EndTime;
    public RecipeTypes RecipeType;
}
