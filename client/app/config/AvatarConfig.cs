namespace Korvo.Settings;

using Korvo.Engine;

/// <summary>The portraits and frames that players can choose from.</summary>
public sealed class AvatarConfig
{
    public List<AvatarReffernce> Avatars = [];
    public List<AvatarReffernce> Frames = [];
}

/// <summary>One portrait or frame: how it looks and where players find it.</summary>
public sealed class AvatarReffernce
{
    public string Id;
    public string CategoryId;

    /// <summary>A text or its key.</summary>
    [Unused]
    public string TooltipDescription;
    public bool IsHidden;
    public bool IsDefault;

    [Unused]
    public bool FromShop;
    public ContentReference Asset;
    public ContentReference BigAvatar;
}
