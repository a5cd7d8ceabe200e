namespace Korvo.UI.Screens;

using Korvo.Core;

/// <summary>Formats the sizes of downloads, in megabytes.</summary>
static class DownloadSize
{
    const float Megabyte = 1_048_576;

    /// <summary>The number without the unit.</summary>
    public static string FormatNumber(float bytes, string format = "0.##") =>
        (bytes / Megabyte).ToString(format, Localization.Culture);

    public static string Format(float bytes, string format = "0.##") =>
        "download.size".Translate(FormatNumber(bytes, format));

    public static string FormatSpeed(float bytesPerSecond) => "download.speed".Translate(FormatNumber(bytesPerSecond));

    /// <summary>Empty if there is nothing to download. The spaces are non-breaking.</summary>
    public static string FormatInBrackets(long bytes) => bytes < 1 ? "" : $"({Format(bytes)})".Replace(' ', '\u00a0');
}
