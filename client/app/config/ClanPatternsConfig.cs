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
    public string TooltipDescription;
    public bool IsHidden;
    public bool IsDefault;
    public bool FromShop;
    public ContentReference CrestAsset;
    public ContentReference CrestBigAsset;
    public ContentReference CrestFrameAsset;
    public ContentReference CrestFrameBigAsset;
}

/// <summary>The picture on a clan's crest.</summary>
public sealed class LogoReference
{
    public string Id;
    public string CategoryId;
    public string TooltipDescription;
    public bool IsHidden;
    public bool IsDefault;
    public bool FromShop;
    public ContentReference IconSmall;
    public ContentReference Icon;
}
