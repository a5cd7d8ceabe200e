namespace Korvo.Engine;

/// <summary>Gives its object another position and size in a portrait window. Set by the attribute "tall".</summary>
public sealed class PortraitPlacement : Component
{
    RectPlacement _wide;
    bool _isTall;

    public RectPlacement Place { get; set; }

    protected override void Created()
    {
        _wide = RectPlacement.FromTransform(Object.Rect);
        Place = Place.WithPivot(_wide.Pivot); // Keeps the pivot, because animations depend on it.
        UpdatePlacement();
    }

    internal void UpdatePlacement()
    {
        if (!IsCreated || _isTall == UiSpace.IsPortrait)
            return;
        _isTall = UiSpace.IsPortrait;
        (_isTall ? Place : _wide).ApplyTo(Object.Rect);
    }
}
