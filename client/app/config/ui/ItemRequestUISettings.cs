/*
 * Holds plain display data for one type of request, with no logic or checks of its own.
 */
namespace Korvo.Settings;

using Korvo.Engine;

/// <summary>The backgrounds and colours for one type of a citizen's request.</summary>
public sealed class ItemRequestUISettings
{
    public string Id;
    /// <summary>
    /// The backgrounds have no initial value, so one that is left out stays null.
    /// </summary>
    public ContentReference MainBackground;
    public ContentReference TopBackground;
    public ContentReference WidgetBackground;
    public ContentReference BubbleBackground;
    public ContentReference PointerBackground;
    public ContentReference ItemBack;

    [Unused]
    public ContentReference PriceBack;

    [Unused]
    public bool IsNeedAlternativeNamePosition;
    /// <summary>
    /// Colours also start at their type's default, unlike the white in RaritySettings.
    /// </summary>
    public Color ItemNameColor;
    public Color PriceColor;
    public bool IsNeedShowWings;
    public Color WingsColor;
    public bool IsNeedShowSpecialPriceTitle;
    public bool IsNeedRejectSpecialPriceRequestWarning;
}
