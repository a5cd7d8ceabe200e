namespace Korvo.Core.Content;

using Korvo.Engine;

/// <summary>Calculates the download speed and the remaining time for progress views.</summary>
public sealed class DownloadSpeedHelper
{
    const int DOWNLOAD_SPEED_COUNT = 5;

    readonly List<long> _downloadSpeeds = [];
    IDisposable _timer;
    long _avgDowloaderSpeed = -1;

    /// <summary>Bytes per second, measured in the last second.</summary>
    public long DownloadSpeed => _downloadSpeeds.Count == 0 ? 0 : Math.Max(0, _downloadSpeeds[^1]);

    public void StartDownloadGetter()
    {
        StopDownloadGetter();
        _timer = Clock.Every(1, UpdateDownloadSpeed, unscaled: true);
    }

    public void StopDownloadGetter() => _timer?.Dispose();

    /// <summary>The remaining time in seconds, or -1 if it is unknown. Both parameters are in bytes.</summary>
    public long GetTime(long totalTime, long downloadedTime) =>
        _avgDowloaderSpeed < 1 ? -1 : (totalTime - downloadedTime) / _avgDowloaderSpeed;

    /// <summary>Adds a sample every second. After five samples, updates the average, and starts again.</summary>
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
