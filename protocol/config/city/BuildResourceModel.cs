namespace Korvo.Game.DTO;

/// <summary>What a building level produces by itself, how fast and how much it can store.</summary>
public sealed class BuildResourceModel
{
    public string ProcessId;
    public string BuildId;
    public SplitTestingContainer<ShortItemDto> Limit;
    public SplitTestingContainer<ShortItemDto> RewardPerHour;
}
