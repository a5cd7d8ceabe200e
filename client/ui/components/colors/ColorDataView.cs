namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Gives an image and a label the colour from the data; by default those on the same object.</summary>
[Binds(typeof(Graphic), nameof(Graphic.Color))]
public sealed class ColorDataView : AbstractDataView
{
    Image _img;
    Label _text;

    /// <summary>
    /// If true, the colour gets the alpha from <see cref="_alphaValue"/>, and a label beside an image does not change.
    /// </summary>
    [Unused]
    bool _changeAlphaChannel;

    [Unused]
    float _alphaValue;

    protected override void Created()
    {
        if (!_img && !_text)
        {
            _img = GetComponent<Image>();
            _text = GetComponent<Label>();
        }
        base.Created();
    }

    protected override void SetOutput(object obj)
    {
        if (obj == null)
            return;

        var color = obj as Color? ?? default; // Anything but a colour counts as transparent.
        if (_changeAlphaChannel)
            color = color.WithAlpha(_alphaValue);

        bool colorsOnlyImage = _img && _changeAlphaChannel;
        if (_img)
            _img.Color = color;
        if (_text && !colorsOnlyImage)
            _text.Color = color;
    }
}
