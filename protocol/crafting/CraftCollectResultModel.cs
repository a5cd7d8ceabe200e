namespace Korvo.Remote;

/// <summary>The reply to collecting a craft.</summary>
public sealed class CraftCollectResultModel : RemoteModel
{
    public string HouseType;
    public string Uid;
    public List<InventoryItemDto> Reward;
    public InventoryItemDto CraftItemDto;
    public List<InventoryItemDto> Spend;
    public AccountBuildingMaster BuildingMaster;
    public int BuildingEfficiency;
    public string CatalystTemplateId;
    public bool IsOffered;
    public bool IsDoubleCraft;
    public bool IsUpgradeRarity;
}
