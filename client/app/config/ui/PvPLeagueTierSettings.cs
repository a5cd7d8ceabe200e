namespace Korvo.Settings;

using Korvo.Engine;

/// <summary>The colours and icons of a league on the ladder.</summary>
public sealed class PvPLeagueTierSettings
{
    public string TierId;
    public Color TierWingsColor;
    public ContentReference Icon120;
    public ContentReference Icon310;

    [Unused]
    public ContentReference DigitIcon;
}
