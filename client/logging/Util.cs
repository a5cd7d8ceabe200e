namespace Korvo.Logging;

using System.Security.Cryptography;
using System.Text.RegularExpressions;
using Korvo.Engine;

/// <summary>Converts texts and times to the format of the log collector.</summary>
public static partial class Util
{
    public static int ClientTimeInSeconds => (int)Clock.WallClock.GetUtcNow().ToUnixTimeSeconds();

    /// <summary>
    /// Hides secrets, and replaces characters that the log collector does not support by spaces. A second call changes
    /// nothing.
    /// </summary>
    public static string XmlFormat(string data) =>
        string.IsNullOrEmpty(data) ? "" : ForbiddenCharacterRegex().Replace(Secrets.Hide(data), " ");

    public static string Truncate(string value, int maxLength) =>
        string.IsNullOrEmpty(value) || value.Length <= maxLength ? value : value[..maxLength];

    /// <summary>Creates a random id of capital letters, with a cryptographic generator.</summary>
    public static string RandomString(int size) => RandomNumberGenerator.GetString("ABCDEFGHIJKLMNOPQRSTUVWXYZ", size);

    [GeneratedRegex("[<>'\\[\\]+^]")]
    private static partial Regex ForbiddenCharacterRegex();
}
