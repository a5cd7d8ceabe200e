namespace Korvo.Logging;

using System.Security.Cryptography;
using System.Text.RegularExpressions;
using Korvo.Engine;

/// <summary>Text and time as the log stream wants them.</summary>
public static partial class Util
{
    public static int ClientTimeInSeconds => (int)Clock.Source.GetUtcNow().ToUnixTimeSeconds();

    /// <summary>
    /// Fits a text for the log stream: secrets blanked, and a space for each character that the collector cannot show.
    /// </summary>
    public static string XmlFormat(string data) =>
        string.IsNullOrEmpty(data) ? "" : Unwanted().Replace(Secrets.Hide(data), " ");

    public static string Truncate(string value, int maxLength) =>
        string.IsNullOrEmpty(value) || value.Length <= maxLength ? value : value[..maxLength];

    /// <summary>Capital letters that nobody can guess.</summary>
    public static string RandomString(int size) => RandomNumberGenerator.GetString("ABCDEFGHIJKLMNOPQRSTUVWXYZ", size);

    [GeneratedRegex("[<>'\\[\\]+^]")]
    private static partial Regex Unwanted();
}
