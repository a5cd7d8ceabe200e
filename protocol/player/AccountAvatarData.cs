namespace Korvo.Game.DTO;

/// <summary>The avatars and frames that the player owns.</summary>
public sealed class AccountAvatarData
{
    public List<CollectableItemDto> Avatars;
    public List<CollectableItemDto> Frames;
}

public sealed class CollectableItemDto
{
    public string Id;
    public bool IsReceived;
}
