namespace Korvo.Engine;

/// <summary>The folder for the game's files. The program sets it once, before the game starts.</summary>
public static class Folders
{
    static string _data;

    /// <summary>The player's data folder. The game writes files only here and in subfolders.</summary>
    public static string Data
    {
        get => _data ?? throw new InvalidOperationException("Folders.Data has not been set.");
        set => _data = value == null ? null : Path.GetFullPath(value);
    }
}
