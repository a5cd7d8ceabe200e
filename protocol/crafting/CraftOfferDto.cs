namespace Korvo.Game.DTO;

/// <summary>An offer to craft something on order for a better reward; times are Unix seconds.</summary>
public sealed class CraftOfferDto
{
    public string OfferId;
    public List<ShortItemDto> Price;
    public List<string> ItemId;
    public List<ShortItemDto> ImprovedRewards;
    public int CreateTime;
    public int ActivateTime;
    public int CloseTime;
    public int EndTime;
    public RecipeTypes RecipeType;
}
