namespace Korvo.Engine;

/// <summary>Where files are kept. The program says so once, before the game starts.</summary>
public static class Folders
{
    static string _data;

    /// <summary>The player's own files: all that the game writes lies below this folder.</summary>
    public static string Data
    {
        get =>
            _data ?? throw new InvalidOperationException("The program has not said where the player's files are kept.");
        set => _data = value == null ? null : Path.GetFullPath(value);
    }
}
