namespace Korvo.Remote;

/// <summary>The reply to collecting a finished chain of crafts.</summary>
public sealed class CraftHelperCollectCallbackModel : RemoteModel
{
    public string Uid;
    public List<InventoryItemDto> Reward;
    public List<InventoryItemDto> Spend;
    public List<CraftBuildingClientView> CraftBuildingsDto;

    /// <summary>How many times the chain has made each recipe.</summary>
    public Dictionary<string, int> RecipesProgress;
    public InventoryItemDto CraftItemDto;
    public bool IsOffered;
    public bool IsDoubleCraft;
    public bool IsUpgradeRarity;
    public Dictionary<string, int> DoubledResourcesIds;
}

/// <summary>The reply to ending a chain of crafts at its stop, with what it has made so far.</summary>
public sealed class CraftHelperIntermediateCollectCallbackModel : RemoteModel
{
    public string Uid;
    public List<InventoryItemDto> Reward;
    public List<CraftBuildingClientView> CraftBuildingsDto;
    public Dictionary<string, int> RecipesProgress;
    public List<InventoryItemDto> Spend;
}

/// <summary>The master and the efficiency of a building after a chain of crafts.</summary>
public sealed class CraftBuildingClientView
{
    public AccountBuildingMaster BuildingMaster;
    public int BuildingEfficiency;
}
