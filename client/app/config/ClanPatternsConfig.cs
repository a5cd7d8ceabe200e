/*
 * Lists the crests and the logos of clans, with a separate entry type for each, so a change to the
 * fields that both have must be made twice.
 */
namespace Korvo.Settings;

using Korvo.Engine;

public sealed class ClanPatternsConfig
{
    public List<CrestReference> Crests = [];
    public List<LogoReference> Logos = [];
}

/// <summary>
/// All image references of a crest are marked as unused, whereas those of a logo are not.
/// </summary>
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
