namespace Korvo.UnitAvatarMaking;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Logging;

/// <summary>The stored portraits: an image file for each cache id, and a preference with the portrait's uid.</summary>
static class AvatarFiles
{
    public const string SpriteName = "PhotostudioAvatar";
    const int MaxIdLength = 128;

    /// <summary>
    /// Whether the id, which comes from the server, is safe to use as the name of a file and of a preference.
    /// </summary>
    public static bool CanStore(string cacheId) =>
        cacheId is { Length: > 0 and <= MaxIdLength }
        && cacheId.All(c => char.IsAsciiLetterOrDigit(c) || c is '_' or '-')
        && !IsOtherPreference(cacheId);

    /// <summary>Whether a preference has this name that is not a portrait's. Each portrait's uid is a model string.</summary>
    static bool IsOtherPreference(string name) =>
        !Prefs.GetString(name, ModelText.Prefix).StartsWith(ModelText.Prefix, StringComparison.Ordinal);

    public static string GetPath(string cacheId) => Folders.Data + ResourceConst.AVATARS_PATH_NAME + cacheId + ".png";

    public static bool IsStored(string cacheId, string uid) =>
        CanStore(cacheId) && Prefs.GetString(cacheId, fallback: null) == uid && File.Exists(GetPath(cacheId));

    /// <summary>Writes the image on a worker thread. If this fails, it is rendered again next time.</summary>
    public static void WritePortrait(string cacheId, string uid, Sprite picture, Action onWritten)
    {
        if (!CanStore(cacheId))
        {
            onWritten();
            return;
        }
        string path = GetPath(cacheId);
        string aside = path + ".new";
        RemoveEntry(cacheId); // Removed first, because the game may end before the new id is stored.
        AsyncServices.Content.Enqueue(
            () =>
            {
                Directory.CreateDirectory(Path.GetDirectoryName(path));
                File.WriteAllBytes(aside, picture.ToPng());
                File.Move(aside, path, overwrite: true);
                return true;
            },
            (_, error) =>
            {
                if (error == null)
                    Prefs.Set(cacheId, uid);
                else
                    VantorLog.LogError(
                        LogCategory.RESOURCE_SYSTEM,
                        $"The portrait {cacheId} could not be saved: {error.Message}"
                    );
                onWritten();
            }
        );
    }

    /// <summary>Reads an image on a worker thread. Passes null if the file is missing or damaged.</summary>
    public static void ReadPortrait(string cacheId, Action<Sprite> onRead) =>
        AsyncServices.Content.Enqueue(
            () => CanStore(cacheId) ? Sprite.Load(SpriteName, File.ReadAllBytes(GetPath(cacheId))) : null,
            (picture, _) => onRead(picture)
        );

    public static void RemoveEntry(string cacheId)
    {
        if (CanStore(cacheId))
            Prefs.Delete(cacheId);
    }
}
