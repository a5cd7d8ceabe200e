namespace Korvo.Game.Shop;

/// <summary>Two offers that are shown as one.</summary>
public sealed class DoubleOfferItem
{
    public string VisualId;
}
