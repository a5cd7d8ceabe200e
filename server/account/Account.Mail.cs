namespace Korvo.LocalServer;

public sealed partial class Account
{
    /// <summary>
    /// The player's letters, the oldest first. One that has run out is gone, whether it was emptied or not.
    /// </summary>
    public List<Letter> Letters => Get<List<Letter>>();

    /// <summary>The ids of those letters that come only once, and have come.</summary>
    public List<string> LettersSent => Get<List<string>>();
}
