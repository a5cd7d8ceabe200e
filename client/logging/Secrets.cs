namespace Korvo.Logging;

/// <summary>
/// Tokens and keys that must never stand in a log. Whoever receives one adds it here; every way out of the program's
/// logging blanks them, also where they came in through an error text or an address.
/// </summary>
public static class Secrets
{
    /// <summary>
    /// The fewest letters of a secret that is blanked out. Anything shorter would blank ordinary words.
    /// </summary>
    const int ShortestSecret = 8;

    static string[] _known = [];

    public static void Add(string secret)
    {
        if (secret?.Length >= ShortestSecret && !_known.Contains(secret))
            _known = [.. _known, secret];
    }

    public static string Hide(string text)
    {
        if (text != null)
            foreach (string secret in _known)
                text = text.Replace(secret, "***");
        return text;
    }
}
