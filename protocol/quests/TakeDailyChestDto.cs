namespace Korvo.Game.DTO;

/// <summary>Opens a chest of the daily quests.</summary>
public sealed class TakeDailyChestDto : RemoteRequest
{
    public string ChestUid,
        ChestVisualId;
}

public sealed class DailyChestCollectDto : RemoteModel
{
    public string ChestId,
        ChestVisualId;
    public List<InventoryItemDto> Reward;
}
