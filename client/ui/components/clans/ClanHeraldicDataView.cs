/*
 * Splits one emblem into three layers and hands each to Show, which tints the image and then sets
 * its picture. Data of another type leaves the layers as they were.
 */
namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Social;

/// <summary>Shows the three images of a clan's emblem: the background, its frame, and the symbol.</summary>
public sealed class ClanHeraldicDataView : AbstractDataView
{
    [Authored]
    ImageComponent _background;

    [Authored]
    ImageComponent _backgroundFrame;

    [Authored]
    ImageComponent _main;

    protected override void SetOutput(object obj)
    {
        if (obj is not ClanHeraldicEntity emblem)
            return;
        Show(_background, emblem.BackgroundImageKey, emblem.BackgroundColor);
        // The frame shares the main colour with the symbol; only the background has its own.
        Show(_backgroundFrame, emblem.BackgroundFrameImageKey, emblem.MainColor);
        Show(_main, emblem.MainImageKey, emblem.MainColor);
    }

    static void Show(ImageComponent image, string picture, Engine.Color color)
    {
        image.GetImage().Color = color;
        image.SetOutput(picture);
    }
}
