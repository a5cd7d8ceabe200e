namespace Korvo.Tasks;

using Korvo.Engine;

/// <summary>
/// Deletes folders below the player's own. A mistake in a setting must not cost his sign-in or anybody else's files.
/// </summary>
static class DataFolder
{
    public static void Delete(string folder)
    {
        string path = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder));
        string data = Path.TrimEndingDirectorySeparator(Folders.Data) + Path.DirectorySeparatorChar;
        if (!path.StartsWith(data, StringComparison.Ordinal))
            throw new InvalidOperationException($"{path} is no folder of the game's own.");
        if (Directory.Exists(path))
            Directory.Delete(path, true);
    }
}
