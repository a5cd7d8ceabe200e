namespace Korvo.Game.OnObjects;

using System.Numerics;
using Korvo.Engine;
using Korvo.UI;

/// <summary>Adds a parallax effect to an image: its layers move by different distances with the pointer.</summary>
public sealed class ActivityParralaxComponent : Component
{
    [Authored("layers")]
    List<ParallaxLayerData> _layersData = [];

    /// <summary>The largest offset on each axis.</summary>
    [Authored]
    Vector2 _offset;
    TransformsController _transformsController;

    [Inject]
    void Construct(TransformsController transformsController) => _transformsController = transformsController;

    protected override void Frame()
    {
        var offsetFromPointer = _transformsController.GetLengthBetweenPointAndCursor(Object.Rect, PlayerInput.Pointer);
        var fraction = offsetFromPointer / new Vector2(Device.Width, Device.Height);
        // The sine slows the layers down near the largest offset.
        var shift = _offset * Vector2.Sin(fraction * MathF.PI / 2);
        foreach (var layer in _layersData)
            layer.ImageTransform.AnchoredPosition = shift * layer.OffsetMultiplier;
    }
}

/// <summary>An image layer, and its fraction of the offset on each axis.</summary>
public sealed class ParallaxLayerData
{
    [Authored("layer")]
    public RectTransform ImageTransform;

    [Authored("share")]
    public Vector2 OffsetMultiplier;
}
