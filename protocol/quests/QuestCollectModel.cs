namespace Korvo.Remote;

/// <summary>The reply to completing a quest.</summary>
public sealed class QuestCollectModel : RemoteModel
{
    public List<InventoryItemDto> Reward;
}
