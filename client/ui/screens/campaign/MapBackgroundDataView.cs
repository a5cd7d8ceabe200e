namespace Korvo.UI;

using System.Collections;
using Korvo.Engine;
using Korvo.Settings.Content;

/// <summary>Shows the background of a map, which consists of several images from left to right.</summary>
public sealed class MapBackgroundDataView : AbstractDataView
{
    [Authored("strips")]
    RectTransform _backgroundsContent;
    readonly List<ImageComponent> _imageComponents = [];
    int _imageCount;
    IDisposable _next;

    protected override void OnEnabled()
    {
        foreach (var image in _imageComponents)
            image.Object.SetActive(false);
        ShowImagesOneByOne(firstIndex: 0);
    }

    protected override void SetOutput(object obj)
    {
        if (obj is not IList list)
            return;

        float x = 0;
        _imageCount = 0;
        foreach (var strip in list.OfType<MapBackground>())
        {
            if (_imageCount == _imageComponents.Count)
                _imageComponents.Add(CreateImage(_imageCount));
            var image = _imageComponents[_imageCount++];
            image.Object.Rect.SizeDelta = strip.Size;
            image.Object.Rect.AnchoredPosition = new(x, 0);
            image.SetOutput(strip.ImageRefference);
            x += strip.Size.X;
        }

        foreach (var spare in _imageComponents.Skip(_imageCount))
            spare.Object.SetActive(false);
        ShowImagesOneByOne(firstIndex: 0);
    }

    /// <summary>
    /// Shows one more image per frame, because uploading an image to the graphics card takes half a frame.
    /// </summary>
    void ShowImagesOneByOne(int firstIndex)
    {
        _next?.Dispose();
        if (firstIndex == _imageCount)
            return;
        _imageComponents[firstIndex].Object.SetActive(true);
        _next = Clock.NextFrame(() => ShowImagesOneByOne(firstIndex + 1), this);
    }

    ImageComponent CreateImage(int index)
    {
        var strip = new SceneObject("Background_" + index, _backgroundsContent, isUi: true);
        strip.SetActive(false);
        strip.Rect.Pivot = new(0, 0.5f);
        strip.Rect.AnchorMax = strip.Rect.Pivot;
        strip.Rect.AnchorMin = strip.Rect.Pivot;
        // Makes each image slightly too wide. Otherwise the background would shine through where two images share a
        // pixel.
        strip.Rect.LocalScale = new(1.004f, 1, 1);

        var image = strip.AddComponent<Image>();
        image.KeepAspect = false;
        var component = strip.AddComponent<ImageComponent>();
        component.SetImage(image, crossfadeOnlyIfSpriteIsNull: false, useSpriteController: false);
        return component;
    }
}
