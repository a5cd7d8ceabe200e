namespace Korvo.Remote;

/// <summary>The skins that the player owns, and the items that are not to be shown.</summary>
public sealed class SkinListCallbackModel
{
    public List<ShortItemDto> Skins;
    public List<string> ItemsToHide;
}
