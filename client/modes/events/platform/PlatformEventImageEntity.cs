namespace Korvo.PlatformEventService;

using Korvo.Core.DataProvider;
using Korvo.Engine;

/// <summary>An image on a banner.</summary>
[IsBase]
public sealed class PlatformEventImageEntity(Sprite texture, EventImageDTO data) : IComparable<PlatformEventImageEntity>
{
    public Sprite Texture => texture;
    public string Filename => data.ImageFileName;
    public RectContainer RectContainer { get; } =
        RectLayoutHelper.GetRectContainer(data.RectPosition, data.RectSize, sizeFactor: 1);
    public int Order => data.Order;

    public int CompareTo(PlatformEventImageEntity other) => Order.CompareTo(other.Order);
}

/// <summary>The button of a banner, and the link that it opens.</summary>
[IsBase]
public sealed class PlatformEventButtonEntity(EventManifestDTO manifest)
{
    public RectContainer RectContainer { get; } =
        RectLayoutHelper.GetRectContainer(manifest.ButtonRectPosition, manifest.ButtonRectSize, sizeFactor: 1);
    public string Color => manifest.ButtonColor;
    public string LocalizationText => manifest.ButtonKey;
    public string ButtonUrlLink => manifest.ButtonLink;
}

/// <summary>The small version of a banner, which is shown among the shortcuts.</summary>
[IsBase]
public sealed class PlatformEventWidgetEntity(List<PlatformEventImageEntity> images, EventWidgetDTO data)
{
    public List<PlatformEventImageEntity> Images => images;
    public List<PlatformEventTextEntity> Texts { get; } =
        data.Texts.ConvertAll(text => new PlatformEventTextEntity(text));
}
