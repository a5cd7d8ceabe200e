namespace Korvo.Game.DTO;

/// <summary>Opens a chest of the daily quests.</summary>
public sealed class TakeDailyChestDto : RemoteRequest
{
    public string ChestUid;
    public string ChestVisualId;
}

public sealed class DailyChestCollectDto : RemoteModel
{
    public string ChestId;
    public string ChestVisualId;
    public List<InventoryItemDto> Reward;
}
