namespace Korvo.Engine;

/// <summary>Gives its object another position and size in a portrait window. Set by the attribute "tall".</summary>
public sealed class PortraitPlacement : Component
{
    RectPlacement _landscapePlace;
    bool _isPortrait;

    public RectPlacement PortraitPlace { get; set; }

    protected override void Created()
    {
        _landscapePlace = RectPlacement.FromTransform(Object.Rect);
        PortraitPlace = PortraitPlace.WithPivot(_landscapePlace.Pivot); // Animations depend on the pivot.
        UpdatePlacement();
    }

    internal void UpdatePlacement()
    {
        if (!IsCreated || _isPortrait == UiSpace.IsPortrait)
            return;

        _isPortrait = UiSpace.IsPortrait;
        var place = _isPortrait ? PortraitPlace : _landscapePlace;
        place.ApplyTo(Object.Rect);
    }
}
