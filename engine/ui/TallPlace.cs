namespace Korvo.Engine;

/// <summary>Gives its object another position and size in a portrait window. Set by the attribute "tall".</summary>
public sealed class TallPlace : Component
{
    RectText _wide;
    bool _isTall;

    public RectText Place { get; set; }

    protected override void Created()
    {
        _wide = RectText.Of(Object.Rect);
        Place = Place.WithPivot(_wide.Pivot); // Keeps the pivot, because animations depend on it.
        Fit();
    }

    internal void Fit()
    {
        if (!IsCreated || _isTall == UiSpace.IsTall)
            return;
        _isTall = UiSpace.IsTall;
        (_isTall ? Place : _wide).ApplyTo(Object.Rect);
    }
}
