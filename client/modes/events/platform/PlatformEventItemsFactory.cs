/*
 * Builds banners for both the download and the device cache, so that the two come out alike.
 */
namespace Korvo.PlatformEventService;

/// <summary>Creates a banner from its manifest and images.</summary>
static class PlatformEventItemsFactory
{
    /// <summary>
    /// The result lacks the server's record, which PlatformEventController adds before showing it.
    /// A stored banner can have empty images.
    /// </summary>
    public static PlatformInGameEvent CreatePlatformEventEntity(
        EventManifestDTO manifest,
        List<PlatformEventImageEntity> widgetImages,
        List<PlatformEventImageEntity> images
    ) =>
        new(
            manifest,
            new PlatformEventWidgetEntity(widgetImages, manifest.Widget),
            images,
            manifest.Texts.ConvertAll(text => new PlatformEventTextEntity(text)),
            new PlatformEventButtonEntity(manifest)
        );
}
