namespace Korvo.Settings;

using Korvo.Engine;

/// <summary>How one kind of a citizen's request looks.</summary>
public sealed class ItemRequestUISettings
{
    public string Id;
    public ContentReference MainBackground,
        TopBackground,
        WidgetBackground,
        BubbleBackground,
        PointerBackground,
        ItemBack,
        PriceBack;
    public bool IsNeedAlternativeNamePosition;
    public Color ItemNameColor,
        PriceColor;
    public bool IsNeedShowWings;
    public Color WingsColor;
    public bool IsNeedShowSpecialPriceTitle,
        IsNeedRejectSpecialPriceRequestWarning;
}
