namespace Korvo.Tasks;

using Korvo.Engine;

/// <summary>Deletes folders, but only inside the game's data folder, in case a path in the settings is wrong.</summary>
static class DataFolder
{
    public static void Delete(string folder)
    {
        string path = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder));
        string data = Path.TrimEndingDirectorySeparator(Folders.Data) + Path.DirectorySeparatorChar;
        if (!path.StartsWith(data, StringComparison.Ordinal))
            throw new InvalidOperationException($"{path} is not inside the game's data folder.");
        if (Directory.Exists(path))
            Directory.Delete(path, recursive: true);
    }
}
