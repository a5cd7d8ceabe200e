namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Shows an image from the data in its original size, or requests that size from the layout.</summary>
[Unused]
public sealed class ImageLayoutDataView : ImageDataView
{
    [Optional]
    LayoutElement _layoutElement;
    bool _setNativeSize;

    protected override void OnLoadComplete()
    {
        if (_setNativeSize)
            _img.SetNativeSize();
        if (_layoutElement && _img.Sprite is { } picture)
        {
            _layoutElement.PreferredWidth = picture.Size.X;
            _layoutElement.PreferredHeight = picture.Size.Y;
        }
        base.OnLoadComplete();
    }
}
