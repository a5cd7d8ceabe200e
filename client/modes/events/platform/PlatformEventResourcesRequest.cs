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
    const int MaxImageSide = 4096;
    const string TooLarge = "The file is too large.";

    public void Start() => Download("manifest.json", MaxManifestSize, OnManifestDownloaded);

    void OnManifestDownloaded(byte[] body, string error)
    {
        if (body == null)
        {
            Fail("MANIFEST_REQUEST FAILED " + record.EventId + ": " + error);
            return;
        }
        string text = System.Text.Encoding.UTF8.GetString(body);
        var manifest = Json.ReadOrNull<EventManifestDTO>(text);
        if (manifest == null || !manifest.HasSafeFileNames)
        {
            Fail("The manifest of " + record.EventId + " is invalid.");
            return;
        }

        VantorLog.Log(LogCategory.RESOURCE_SYSTEM, "MANIFEST DOWNLOADED " + record.EventId);
        DownloadImages(
            manifest.Widget.Images,
            [],
            widget => DownloadImages(manifest.Images, [], all => Finish(widget, all))
        );

        void Finish(List<PlatformEventImageEntity> widget, List<PlatformEventImageEntity> images) =>
            done(text, PlatformEventItemsFactory.CreatePlatformEventEntity(manifest, widget, images));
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
        Download(file, MaxImageSize, Read);

        void Read(byte[] body, string error) =>
            AsyncServices.Content.Enqueue(
                () => body == null ? null : Sprite.Load(file, body),
                (picture, _) => OnPictureLoaded(picture, error ?? "The file is not a picture.")
            );

        void OnPictureLoaded(Sprite picture, string error)
        {
            if (picture is not { Width: <= MaxImageSide, Height: <= MaxImageSide })
            {
                Fail($"RESOURCE DOWNLOAD ERROR: {error} ({GetUrl(file)})");
                return;
            }
            loaded.Add(new(picture, image));
            DownloadImages(wanted, loaded, onComplete);
        }
    }

    /// <summary>Downloads a file. If it turns out to be larger than allowed, the download is aborted.</summary>
    void Download(string file, int maxSize, Action<byte[], string> onComplete)
    {
        IDisposable watch = null; // Set before the reply, which always arrives in a later frame.
        var call = AsyncServices.Http.Send(
            new() { Url = GetUrl(file) },
            reply =>
            {
                if (!reply.IsSuccess)
                    End(body: null, reply.ErrorMessage);
                else if (reply.Body?.Length > maxSize)
                    End(body: null, TooLarge);
                else
                    End(reply.Body, error: null);
            }
        );
        watch = Clock.Every(
            0.1,
            () =>
            {
                if (call.ReceivedBytes <= maxSize)
                    return;
                call.Abort();
                End(body: null, TooLarge);
            },
            unscaled: true
        );

        void End(byte[] body, string error)
        {
            watch.Dispose();
            onComplete(body, error);
        }
    }

    string GetUrl(string file) => $"{host}/banners/{record.EventId}/{file}";

    void Fail(string message)
    {
        VantorLog.LogError(LogCategory.RESOURCE_SYSTEM, message);
        done(null, null);
    }
}
