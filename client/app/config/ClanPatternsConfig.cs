namespace Korvo.Settings;

using Korvo.Engine;

/// <summary>The crests and logos that clans can choose from.</summary>
public sealed class ClanPatternsConfig
{
    public List<CrestReference> Crests = [];
    public List<LogoReference> Logos = [];
}

/// <summary>The shape of a clan's crest, with its frame.</summary>
public sealed class CrestReference
{
    public string Id;
    public string CategoryId;

    [Unused]
    public string TooltipDescription;
    public bool IsHidden;
    public bool IsDefault;

    [Unused]
    public bool FromShop;

    [Unused]
    public ContentReference CrestAsset;

    [Unused]
    public ContentReference CrestBigAsset;

    [Unused]
    public ContentReference CrestFrameAsset;

    [Unused]
    public ContentReference CrestFrameBigAsset;
}

/// <summary>The picture on a clan's crest.</summary>
public sealed class LogoReference
{
    public string Id;
    public string CategoryId;

    [Unused]
    public string TooltipDescription;
    public bool IsHidden;
    public bool IsDefault;

    [Unused]
    public bool FromShop;
    public ContentReference IconSmall;
    public ContentReference Icon;
}
