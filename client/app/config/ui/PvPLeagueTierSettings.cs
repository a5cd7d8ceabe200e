namespace Korvo.Settings;

using Korvo.Engine;

/// <summary>How one tier of the ladder looks.</summary>
public sealed class PvPLeagueTierSettings
{
    public string TierId;
    public Color TierWingsColor;
    public ContentReference Icon120;
    public ContentReference Icon310;

    [Unused]
    public ContentReference DigitIcon;
}
