/*
 * Lists avatars and frames as entries of one shared type, so a field added to the entry applies to
 * both lists.
 */
namespace Korvo.Settings;

using Korvo.Engine;

public sealed class AvatarConfig
{
    public List<AvatarReffernce> Avatars = [];
    public List<AvatarReffernce> Frames = [];
}

public sealed class AvatarReffernce
{
    public string Id;
    public string CategoryId;

    /// <summary>The text of the tooltip, or its text key.</summary>
    [Unused]
    public string TooltipDescription;
    public bool IsHidden;
    public bool IsDefault;

    [Unused]
    public bool FromShop;
    public ContentReference Asset;
    public ContentReference BigAvatar;
}
