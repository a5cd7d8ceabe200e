namespace Korvo.UI.Screens;

/// <summary>How the popups about downloads write sizes.</summary>
static class DownloadSize
{
    public const float Megabyte = 1_048_576;

    /// <summary>Empty when there is nothing to download. It stays on one line.</summary>
    public static string InBrackets(long bytes) => bytes < 1 ? "" : $"({bytes / Megabyte:0.##}\u00a0MB)";
}
