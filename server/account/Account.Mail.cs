namespace Korvo.LocalServer;

public sealed partial class Account
{
    /// <summary>The player's letters, the oldest first.</summary>
    public List<Letter> Letters => Get<List<Letter>>();

    /// <summary>The ids of those letters that come only once, and have come.</summary>
    public List<string> LettersSent => Get<List<string>>();

    internal Absence Absence => Get<Absence>();
}

/// <summary>Whether the player has been away for days. When he comes back, a letter says that he was missed.</summary>
public sealed class Absence
{
    public bool IsLong;
}
