namespace Korvo.LocalServer;

public sealed partial class Account
{
    /// <summary>The player's letters, oldest first.</summary>
    public List<Letter> Letters => Get<List<Letter>>();

    /// <summary>The ids of one-time letters that the player has already received.</summary>
    public List<string> LettersSent => Get<List<string>>();

    internal AbsenceMail Absence => Get<AbsenceMail>();
}

/// <summary>Whether the player has been away for days. If so, he gets a letter on his return.</summary>
public sealed class AbsenceMail
{
    public bool IsLong;
}
