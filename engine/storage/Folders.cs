namespace Korvo.Engine;

/// <summary>The folder for the game's files. The program sets it once, before the game starts.</summary>
public static class Folders
{
    static string _data;

    /// <summary>The player's data folder. The game writes files only here and in subfolders.</summary>
    public static string Data
    {
        get =>
            _data ?? throw new InvalidOperationException("The program has not said where the player's files are kept.");
        set => _data = value == null ? null : Path.GetFullPath(value);
    }
}
