namespace Korvo.Game.DTO;

/// <summary>All avatars and frames, and whether the player has received them.</summary>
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
