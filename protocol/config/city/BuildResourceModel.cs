namespace Korvo.Game.DTO;

/// <summary>A resource that a building produces at one of its levels, and the limit for storing it.</summary>
public sealed class BuildResourceModel
{
    public string ProcessId;
    public string BuildId;
    public SplitTestingContainer<ShortItemDto> Limit;
    public SplitTestingContainer<ShortItemDto> RewardPerHour;
}
