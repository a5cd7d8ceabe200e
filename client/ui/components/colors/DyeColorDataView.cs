namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Player;

[Unused]
public sealed class DyeColorDataView : AbstractDataView
{
    /// <summary>The image to colour; by default the one on the same object.</summary>
    Image _image;

    protected override void SetOutput(object obj)
    {
        if (obj is ItemDye dye)
        {
            _image ??= GetComponent<Image>();
            _image.Color = dye.Color;
        }
    }
}
