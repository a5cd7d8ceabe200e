namespace Korvo.Remote;

/// <summary>The reply to collecting a finished chain of crafts.</summary>
public sealed class CraftHelperCollectCallbackModel : RemoteModel
{
    public string Uid;
    public List<InventoryItemDto> Reward;
    public List<InventoryItemDto> Spend;
    public List<CraftBuildingClientView> CraftBuildingsDto;

    /// <summary>How often the chain has made each recipe.</summary>
    public Dictionary<string, int> RecipesProgress;
    public InventoryItemDto CraftItemDto;
    public bool IsOffered;
    public bool IsDoubleCraft;
    public bool IsUpgradeRarity;
    public Dictionary<string, int> DoubledResourcesIds;
}

/// <summary>The reply to collecting what a chain of crafts has made so far.</summary>
public sealed class CraftHelperIntermediateCollectCallbackModel : RemoteModel
{
    public string Uid;
    public List<InventoryItemDto> Reward;
    public List<CraftBuildingClientView> CraftBuildingsDto;
    public Dictionary<string, int> RecipesProgress;
    public List<InventoryItemDto> Spend;
}

/// <summary>A building's master and efficiency after a chain of crafts.</summary>
public sealed class CraftBuildingClientView
{
    public AccountBuildingMaster BuildingMaster;
    public int BuildingEfficiency;
}
