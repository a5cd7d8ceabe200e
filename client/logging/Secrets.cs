namespace Korvo.Logging;

/// <summary>
/// Tokens and keys that are replaced by "***" in all logs. Code that receives a token or a key must add it here.
/// </summary>
public static class Secrets
{
    /// <summary>The minimum length of a secret. Shorter ones could be part of ordinary words.</summary>
    const int MinSecretLength = 8;

    static string[] _secrets = [];

    public static void Add(string secret)
    {
        if (secret?.Length >= MinSecretLength && !_secrets.Contains(secret))
            _secrets = [.. _secrets, secret];
    }

    public static string Hide(string text)
    {
        if (text != null)
            foreach (string secret in _secrets)
                text = text.Replace(secret, "***");
        return text;
    }
}
