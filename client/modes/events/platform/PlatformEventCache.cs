namespace Korvo.PlatformEventService;

using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;

/// <summary>
/// Stores banners on the device: a folder for each, with its manifest and images. A banner is kept after its end,
/// because the server can list it again. Files are read and written on a worker thread.
/// </summary>
static class PlatformEventCache
{
    const string MANIFEST_PATH_NAME = "/manifest.json";

    static string Root => Path.GetFullPath(Folders.Data + "/Platform/");

    /// <summary>Returns the folder of a banner. Throws an exception if the folder would be outside the cache.</summary>
    static string GetFolder(string eventId)
    {
        string folder = Path.GetFullPath(Path.Combine(Root, eventId));
        return EventManifestDTO.IsSafeFileName(eventId) && folder.StartsWith(Root, StringComparison.Ordinal)
            ? folder
            : throw new InvalidDataException($"{eventId} is not a valid folder name.");
    }

    public static void Save(string manifest, PlatformInGameEvent banner, Action<bool> done) =>
        AsyncServices.Content.Enqueue(
            () =>
            {
                var folder = Directory.CreateDirectory(GetFolder(banner.EventId));

                // An interrupted download may have left images that the manifest no longer names.
                foreach (var oldFile in folder.GetFiles("*", SearchOption.AllDirectories))
                    oldFile.Delete();

                if (!banner.TryCache(folder))
                    return false;

                // Written last, because the game may end before. A banner without a manifest is downloaded again.
                File.WriteAllText(folder.FullName + MANIFEST_PATH_NAME, manifest);
                return true;
            },
            (isSaved, error) =>
            {
                if (error != null)
                    LogError(error.Message);
                else if (isSaved)
                    VantorLog.Log(LogCategory.RESOURCE_SYSTEM, "EVENT CACHED: " + banner.EventId);
                done(error == null && isSaved);
            }
        );

    /// <summary>Loads all stored banners, except damaged ones.</summary>
    public static void LoadAll(Action<List<PlatformInGameEvent>> done)
    {
        List<Action> logCalls = []; // Made at the end, because VantorLog may only be used on the main thread.
        AsyncServices.Content.Enqueue(
            () =>
                Directory.Exists(Root)
                    ? Directory
                        .GetDirectories(Root)
                        .Select(folder => Load(folder, logCalls))
                        .Where(banner => banner != null)
                        .ToList()
                    : [],
            (banners, error) =>
            {
                logCalls.ForEach(log => log());
                if (error != null)
                    LogError(error.Message);
                done(error == null ? banners : []);
            }
        );
    }

    /// <summary>
    /// Returns null if the manifest is missing, or the banner damaged. It is then downloaded again. Without its large
    /// images, it can still be shown as a shortcut.
    /// </summary>
    static PlatformInGameEvent Load(string folder, List<Action> logCalls)
    {
        try
        {
            var manifest = Json.Read<EventManifestDTO>(File.ReadAllText(folder + MANIFEST_PATH_NAME));
            if (manifest == null || !manifest.HasSafeFileNames)
                return null;

            bool hasImages = Directory.Exists($"{folder}/Images");
            if (!hasImages)
                logCalls.Add(() =>
                    VantorLog.Log(LogCategory.RESOURCE_SYSTEM, $"FOLDER DOESN'T EXIST: {folder}/Images")
                );
            var images = hasImages ? LoadImages($"{folder}/Images", manifest.Images) : [];
            var widgetImages = LoadImages($"{folder}/Widget/Images", manifest.Widget.Images);
            return PlatformEventItemsFactory.CreatePlatformEventEntity(manifest, widgetImages, images);
        }
        catch (InvalidDataException e)
        {
            logCalls.Add(() => LogError(e.Message)); // An image is damaged.
            return null;
        }
        catch (Exception e)
        {
            logCalls.Add(() => LogError($"ERROR WITH JSON READ: {e}"));
            return null;
        }
    }

    /// <summary>
    /// Returns the images in the order of the manifest, in which those of the widget are drawn. Several images can use
    /// the same file. Images without a file are left out. A file that is not in the manifest makes the banner invalid.
    /// </summary>
    static List<PlatformEventImageEntity> LoadImages(string folder, List<EventImageDTO> images)
    {
        var files = Directory.GetFiles(folder, "*.png").Select(Path.GetFileName).ToList();
        string unknownFile = files.Find(file => !images.Exists(image => image.ImageFileName == file));
        if (unknownFile != null)
            throw new KeyNotFoundException($"{folder}/{unknownFile} is not in the manifest.");

        return images.FindAll(image => files.Contains(image.ImageFileName)).ConvertAll(LoadImage);

        PlatformEventImageEntity LoadImage(EventImageDTO image)
        {
            string path = $"{folder}/{image.ImageFileName}";
            var texture =
                Sprite.Load(image.ImageFileName, File.ReadAllBytes(path))
                ?? throw new InvalidDataException($"CAN'T LOAD IMAGE FROM LOCALE CACHE: {path}");
            return new(texture, image);
        }
    }

    static void LogError(string message) => VantorLog.LogError(LogCategory.RESOURCE_SYSTEM, message);
}
