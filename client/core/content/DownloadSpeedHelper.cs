namespace Korvo.Core.Content;

using Korvo.Engine;

/// <summary>
/// Turns the downloader's measurements into a speed and a remaining time that a progress view can show.
/// </summary>
public sealed class DownloadSpeedHelper
{
    const int DOWNLOAD_SPEED_COUNT = 5;

    readonly List<long> _downloadSpeeds = [];
    IDisposable _timer;
    long _avgDowloaderSpeed = -1;

    /// <summary>Bytes in the last second.</summary>
    public long DownloadSpeed => _downloadSpeeds.Count == 0 ? 0 : Math.Max(0, _downloadSpeeds[^1]);

    public void StartDownloadGetter()
    {
        StopDownloadGetter();
        _timer = Clock.Every(1, UpdateDownloadSpeed, unscaled: true);
    }

    public void StopDownloadGetter() => _timer?.Dispose();

    /// <summary>
    /// Whole seconds until the rest has arrived, or -1 while nobody can tell. Both sizes are in bytes.
    /// </summary>
    public long GetTime(long totalTime, long downloadedTime) =>
        _avgDowloaderSpeed < 1 ? -1 : (totalTime - downloadedTime) / _avgDowloaderSpeed;

    /// <summary>The average changes with every fifth sample and covers these five.</summary>
    void UpdateDownloadSpeed()
    {
        ResourceManager.Instance.Downloader.GetDownloadData(out _, out _, out _, out long speed);
        if (_downloadSpeeds.Count >= DOWNLOAD_SPEED_COUNT)
            _downloadSpeeds.Clear();
        _downloadSpeeds.Add(speed);
        if (_downloadSpeeds.Count == DOWNLOAD_SPEED_COUNT)
            _avgDowloaderSpeed = _downloadSpeeds.Sum() / DOWNLOAD_SPEED_COUNT;
    }
}
