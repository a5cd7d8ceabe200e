namespace Korvo.PlatformEventService;

using Korvo.Engine;
using Korvo.Game.InGameEvents;
using Korvo.Logging;
using Korvo.Protocol;

/// <summary>Downloads a banner: first its manifest, then its images one by one.</summary>
/// <param name="host">Scheme, host and port of the content host.</param>
/// <param name="done">Receives the manifest's text and the banner, or null for both after a failure.</param>
sealed class PlatformEventResourcesRequest(string host, InGameEventDto record, Action<string, PlatformInGameEvent> done)
{
    const int MaxManifestSize = 256 * 1024;
    const int MaxImageSize = 4 * 1024 * 1024;

    /// <summary>In pixels. Sprite.Load only limits the area of an image.</summary>
    const int MaxImageSide = 4096;

    /// <summary>All loaded images, to dispose them if another one fails.</summary>
    readonly List<Sprite> _pictures = [];

    public void Start() => Download("manifest.json", MaxManifestSize, OnManifestDownloaded);

    void OnManifestDownloaded(HttpReply reply)
    {
        if (!reply.IsSuccess)
        {
            Fail($"MANIFEST_REQUEST FAILED {record.EventId}: {reply.ErrorMessage}");
            return;
        }
        var manifest = Json.ReadOrNull<EventManifestDTO>(reply.Text);
        if (manifest == null || !manifest.HasSafeFileNames)
        {
            Fail($"The manifest of {record.EventId} is invalid.");
            return;
        }

        // The error is empty here, but this line has the same format as the one about a failure.
        VantorLog.Log(LogCategory.RESOURCE_SYSTEM, $"MANIFEST DOWNLOADED {record.EventId}: {reply.ErrorMessage}");
        DownloadImages(
            manifest.Widget.Images,
            [],
            widgetImages => DownloadImages(manifest.Images, [], images => Finish(widgetImages, images))
        );

        void Finish(List<PlatformEventImageEntity> widgetImages, List<PlatformEventImageEntity> images) =>
            done(reply.Text, PlatformEventItemsFactory.CreatePlatformEventEntity(manifest, widgetImages, images));
    }

    /// <param name="loaded">The images that have been loaded so far, in the order of <paramref name="wanted"/>.</param>
    void DownloadImages(
        List<EventImageDTO> wanted,
        List<PlatformEventImageEntity> loaded,
        Action<List<PlatformEventImageEntity>> onComplete
    )
    {
        if (loaded.Count == wanted.Count)
        {
            onComplete(loaded);
            return;
        }

        var image = wanted[loaded.Count];
        string file = image.ImageFileName;
        Download(file, MaxImageSize, OnDownloaded);

        void OnDownloaded(HttpReply reply)
        {
            if (reply.IsSuccess)
                AsyncServices.Content.Enqueue(() => Sprite.Load(file, reply.Body), (picture, _) => OnLoaded(picture));
            else
                FailImage(reply.ErrorMessage);
        }

        void OnLoaded(Sprite picture)
        {
            if (picture == null)
            {
                FailImage("The file is not a picture.");
                return;
            }

            _pictures.Add(picture);
            if (picture.Width > MaxImageSide || picture.Height > MaxImageSide)
            {
                FailImage($"The picture is larger than {MaxImageSide} pixels.");
                return;
            }

            loaded.Add(new(picture, image));
            DownloadImages(wanted, loaded, onComplete);
        }

        void FailImage(string error) => Fail($"RESOURCE DOWNLOAD ERROR: {error} ({GetUrl(file)})");
    }

    void Download(string file, int maxSize, Action<HttpReply> onReply) =>
        AsyncServices.Http.Send(new() { Url = GetUrl(file), MaxReplyBytes = maxSize }, onReply);

    string GetUrl(string file) => $"{host}/banners/{record.EventId}/{file}";

    void Fail(string message)
    {
        VantorLog.LogError(LogCategory.RESOURCE_SYSTEM, message);
        _pictures.ForEach(picture => picture.Dispose());
        done(null, null);
    }
}
