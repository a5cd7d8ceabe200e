namespace Korvo.Remote;

/// <summary>The skins that the player owns, and those that are not offered to him.</summary>
public sealed class SkinListCallbackModel
{
    public List<ShortItemDto> Skins;
    public List<string> ItemsToHide;
}
