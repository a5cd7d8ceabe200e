namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Shows a texture from the data, such as the image of a camera.</summary>
[Binds(typeof(RawImage), nameof(RawImage.Texture))]
public sealed class RawImageDataView : AbstractDataView
{
    RawImage _rawImage;

    protected override void Created()
    {
        _rawImage = _rawImage.OrNull() ?? GetComponent<RawImage>();
        base.Created();
    }

    protected override void SetOutput(object obj)
    {
        if (obj != null)
            _rawImage.Texture = (Texture)obj;
    }
}
