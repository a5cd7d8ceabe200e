namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Shows a picture from the data at the size that it was made for, or asks the layout for that size.</summary>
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
