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
    const int LargestManifest = 256 * 1024;
    const int LargestPicture = 4 * 1024 * 1024;
    const int LongestSide = 4096;
    const string TooLarge = "It is too large.";

    public void Start() => Download("manifest.json", LargestManifest, TakeManifest);

    void TakeManifest(byte[] body, string error)
    {
        if (body == null)
        {
            Fail("MANIFEST_REQUEST FAILED " + record.EventId + ": " + error);
            return;
        }
        string text = System.Text.Encoding.UTF8.GetString(body);
        if (Json.ReadOrNull<EventManifestDTO>(text) is not { IsSound: true } manifest)
        {
            Fail("The manifest of " + record.EventId + " cannot be used.");
            return;
        }
        VantorLog.Log(LogCategory.RESOURCE_SYSTEM, "MANIFEST DOWNLOADED " + record.EventId);
        GetPictures(manifest.Widget.Images, [], widget => GetPictures(manifest.Images, [], all => Finish(widget, all)));

        void Finish(List<PlatformEventImageEntity> widget, List<PlatformEventImageEntity> images) =>
            done(text, PlatformEventItemsFactory.CreatePlatformEventEntity(manifest, widget, images));
    }

    /// <param name="found">The images that have been loaded so far, in the order of <paramref name="wanted"/>.</param>
    void GetPictures(
        List<EventImageDTO> wanted,
        List<PlatformEventImageEntity> found,
        Action<List<PlatformEventImageEntity>> next
    )
    {
        if (found.Count == wanted.Count)
        {
            next(found);
            return;
        }
        var image = wanted[found.Count];
        string file = image.ImageFileName;
        Download(file, LargestPicture, Read);

        void Read(byte[] body, string error) =>
            AsyncServices.Content.Enqueue(
                () => body == null ? null : Sprite.Load(file, body),
                (picture, _) => Take(picture, error ?? "It is no picture.")
            );

        void Take(Sprite picture, string error)
        {
            if (picture is not { Width: <= LongestSide, Height: <= LongestSide })
            {
                Fail($"RESOURCE DOWNLOAD ERROR: {error} ({AddressOf(file)})");
                return;
            }
            found.Add(new(picture, image));
            GetPictures(wanted, found, next);
        }
    }

    /// <summary>Downloads a file. If it turns out to be larger than allowed, the download is aborted.</summary>
    void Download(string file, int most, Action<byte[], string> then)
    {
        bool isOver = false;
        IDisposable watch = null;
        var call = AsyncServices.Http.Send(
            new() { Url = AddressOf(file) },
            reply =>
            {
                if (!reply.IsSuccess)
                    End(null, reply.Problem);
                else if (reply.Body?.Length > most)
                    End(null, TooLarge);
                else
                    End(reply.Body, null);
            }
        );
        watch = Clock.Every(
            0.1,
            () =>
            {
                if (call.ReceivedBytes <= most)
                    return;
                call.Abort();
                End(null, TooLarge);
            },
            unscaled: true
        );

        void End(byte[] body, string error)
        {
            if (isOver)
                return;
            isOver = true;
            watch?.Dispose();
            then(body, error);
        }
    }

    string AddressOf(string file) => $"{host}/banners/{record.EventId}/{file}";

    void Fail(string message)
    {
        VantorLog.LogError(LogCategory.RESOURCE_SYSTEM, message);
        done(null, null);
    }
}
