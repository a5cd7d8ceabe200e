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

    /// <summary>Whether the result can now be exchanged for a better one; see <see cref="CraftOfferDto"/>.</summary>
    public bool IsOffered;
    public bool IsDoubleCraft;
    public bool IsUpgradeRarity;
}
