namespace Korvo.Engine;

/// <summary>
/// Gives its object another place and size while the window is taller than wide. It is made from the attribute "tall".
/// </summary>
public sealed class TallPlace : Component
{
    RectText _wide;
    bool _isTall;

    public RectText Place { get; set; }

    protected override void Created()
    {
        _wide = RectText.Of(Object.Rect);
        Place = Place.WithPivot(_wide.Pivot); // the pivot stays, so that the object moves and grows as in a wide window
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
