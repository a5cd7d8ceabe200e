namespace Korvo.Game.OnObjects;

using System.Numerics;
using Korvo.Engine;
using Korvo.UI;

/// <summary>
/// Gives a picture depth: its layers shift, each by its own share, as the pointer moves away from it.
/// </summary>
public sealed class ActivityParralaxComponent : Component
{
    [Authored("layers")]
    List<ParallaxLayerData> _layersData = [];

    /// <summary>The largest shift on each axis.</summary>
    [Authored]
    Vector2 _offset;
    TransformsController _transformsController;

    [Inject]
    void Construct(TransformsController transformsController) => _transformsController = transformsController;

    protected override void Frame()
    {
        var tilt =
            _transformsController.GetLengthBetweenPointAndCursor(Object.Rect, Device.Pointer)
            / new Vector2(Device.Width, Device.Height);
        var shift = _offset * Vector2.Sin(tilt * MathF.PI / 2);
        foreach (var layer in _layersData)
            layer.ImageTransform.AnchoredPosition = shift * layer.OffsetMultiplier;
    }
}

/// <summary>One layer, and its share of the shift on each axis.</summary>
public sealed class ParallaxLayerData
{
    [Authored("layer")]
    public RectTransform ImageTransform;

    [Authored("share")]
    public Vector2 OffsetMultiplier;
}
