namespace Korvo.UI.Screens;

using Korvo.Core;

/// <summary>How the game writes the sizes of downloads, in megabytes.</summary>
static class DownloadSize
{
    const float Megabyte = 1_048_576;

    /// <summary>The number alone.</summary>
    public static string Number(float bytes, string format = "0.##") =>
        (bytes / Megabyte).ToString(format, Localization.Culture);

    public static string Write(float bytes, string format = "0.##") => "download.size".Translate(Number(bytes, format));

    public static string WriteSpeed(float bytesPerSecond) => "download.speed".Translate(Number(bytesPerSecond));

    /// <summary>Empty when there is nothing to download. It stays on one line.</summary>
    public static string InBrackets(long bytes) => bytes < 1 ? "" : $"({Write(bytes)})".Replace(' ', '\u00a0');
}
