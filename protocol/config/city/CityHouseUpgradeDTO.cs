namespace Korvo.Game.DTO;

/// <summary>One level of a building: what the building can do at this level, and the price of the next one.</summary>
public sealed class CityHouseUpgradeDTO
{
    public string Id;
    public string VisualId;
    public int Level;
    public string Type;
    public string UpgradeToId;
    public ShortItemDto[] UpgradePrices = [];

    /// <summary>The price for skipping one hour of the upgrade.</summary>
    public ShortItemDto[] SpeedUpCost = [];
    public List<ShortItemDto> Requirements = [];

    /// <summary>The seconds until the next level.</summary>
    public int UpgradeTime;
    public bool IsCraftAvailable;

    /// <summary>How many workers the building has room for.</summary>
    public int SlotLimit;
    public RecipeTypes RecipeType;

    /// <summary>The work per hour, without the master and the workers.</summary>
    public int CraftEffective;
    public int MasterMaxLevel;
    public List<BuildingUpdateRewardClientView> BuildingUpgradeRewards = [];
    public List<ShortItemDto> UpgradeRewards = [];
    public string BoostPurchaseId;
    public string BoostLabel;
    public float SpeedUpMultiplier;
}
