namespace Korvo.UI.Screens;

using Korvo.Core;

/// <summary>Formats the sizes of downloads, in megabytes.</summary>
static class DownloadSize
{
    const float Megabyte = 1_048_576;

    /// <summary>The number without the unit.</summary>
    public static string Number(float bytes, string format = "0.##") =>
        (bytes / Megabyte).ToString(format, Localization.Culture);

    public static string Write(float bytes, string format = "0.##") => "download.size".Translate(Number(bytes, format));

    public static string WriteSpeed(float bytesPerSecond) => "download.speed".Translate(Number(bytesPerSecond));

    /// <summary>Empty if there is nothing to download. The spaces are non-breaking.</summary>
    public static string InBrackets(long bytes) => bytes < 1 ? "" : $"({Write(bytes)})".Replace(' ', '\u00a0');
}
