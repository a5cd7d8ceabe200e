namespace Korvo.Game.DTO;

/// <summary>One level of a building: what it costs to leave it, and what the building can do at it.</summary>
public sealed class CityHouseUpgradeDTO
{
    public string Id;
    public string VisualId;
    public int Level;
    public string Type;
    public string UpgradeToId;
    public ShortItemDto[] UpgradePrices = [];
    public ShortItemDto[] SpeedUpCost = [];
    public List<ShortItemDto> Requirements = [];
    public int UpgradeTime;
    public bool IsCraftAvailable;
    public int SlotLimit;
    public RecipeTypes RecipeType;
    public int CraftEffective;
    public int MasterMaxLevel;
    public List<BuildingUpdateRewardClientView> BuildingUpgradeRewards = [];
    public List<ShortItemDto> UpgradeRewards = [];
    public string BoostPurchaseId;
    public string BoostLabel;
    public float SpeedUpMultiplier;
}
