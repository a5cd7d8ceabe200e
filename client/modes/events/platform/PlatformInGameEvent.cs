namespace Korvo.PlatformEventService;

using System.Numerics;
using Korvo.Core.DataProvider;
using Korvo.Game.InGameEvents;

/// <summary>A banner of the web platform: a shortcut, and a larger version with a button.</summary>
[IsBase]
public sealed class PlatformInGameEvent : BaseInGameEvent
{
    readonly EventManifestDTO _manifest;

    public PlatformInGameEvent(
        EventManifestDTO manifest,
        PlatformEventWidgetEntity widget,
        List<PlatformEventImageEntity> images,
        List<PlatformEventTextEntity> texts,
        PlatformEventButtonEntity button
    )
        : base(record: null, isVisible: true)
    {
        _manifest = manifest;
        Widget = widget;
        Button = button;
        CloseButtonAnchoredPosition = RectLayoutHelper.ParseVector2(manifest.CloseButtonRectPosition);
        Images = [.. images.Order()];
        Texts = [.. texts.Order()];
    }

    /// <summary>The banner's id in its manifest. The property of the base class returns the VisualId instead.</summary>
    public new string EventId => _manifest.EventId;

    [Unused]
    public new int SortOrder => _serverData?.SortOrder ?? 0;
    public List<PlatformEventImageEntity> Images { get; }
    public List<PlatformEventTextEntity> Texts { get; }
    public PlatformEventWidgetEntity Widget { get; }
    public PlatformEventButtonEntity Button { get; }
    public Vector2 CloseButtonAnchoredPosition { get; }

    /// <summary>Sets the record, which contains the start and the end of the event.</summary>
    public void AddServerData(InGameEventDto record)
    {
        _serverData = record;
        UpdateTimestamps();
        InitEventDataForSpecialText();
    }

    /// <summary>Dates and timers on the banner show the times of this event.</summary>
    public void InitEventDataForSpecialText()
    {
        foreach (var text in Texts.Concat(Widget.Texts))
        {
            if (text.IsDate || text.IsTimer)
                text.AddParentData(this);
        }
    }

    /// <summary>
    /// Writes all images to a folder, from which <see cref="PlatformEventCache"/> loads them. Returns false if the
    /// folder is deleted in the meantime. Must be called on a worker thread.
    /// </summary>
    public bool TryCache(DirectoryInfo folder) =>
        folder.Exists && CacheImages(folder.FullName, Images) && CacheWidget(folder.FullName);

    public bool CacheImages(string path, List<PlatformEventImageEntity> pictures)
    {
        string folder = Directory.CreateDirectory($"{path}/Images").FullName;
        foreach (var picture in pictures)
        {
            if (!Directory.Exists(folder))
                return false;
            File.WriteAllBytes(Path.Combine(folder, picture.Filename), picture.Texture.ToPng());
        }
        return true;
    }

    public bool CacheWidget(string path) =>
        CacheImages(Directory.CreateDirectory($"{path}/Widget").FullName, Widget.Images);
}
