namespace Korvo.Core.Content;

using Korvo.Engine;

/// <inheritdoc cref="IResourceManagerDownloader"/>
/// <remarks>Like the <see cref="ResourceManager"/>, it outlasts a restart of the game.</remarks>
public sealed class ResourceManagerDownloader : IResourceManagerDownloader
{
    /// <summary>Seconds between two measurements of the speed.</summary>
    const int GET_SPEED_INTERVAL = 1;

    /// <summary>The running downloads.</summary>
    readonly List<ResourceTask> _downloadQueue = [];
    long _downloadSpeed;
    long _lastDownloadedBytes;
    IDisposable _getSpeedTimer;

    public event Action OnDownloadStart;
    public event Action OnDownloadEnd;

    public int DownloadCount => _downloadQueue.Count;

    public void Download(ResourceTask task)
    {
        task.DownloadHandle = ContentSystem.Download(task.Keys);
        task.DownloadHandle.Completed += _ => ResourceDownloaded(task); // always in a later frame

        RemoveReleased();
        if (DownloadCount == 0)
        {
            _lastDownloadedBytes = 0;
            Faults.InvokeHandlers(OnDownloadStart);
        }

        // Replaces the timer, because a restart of the game stops the timer but not the downloads.
        _getSpeedTimer?.Dispose();
        _getSpeedTimer = Clock.Every(GET_SPEED_INTERVAL, MeasureSpeed, unscaled: true);
        _downloadQueue.Add(task);
    }

    void ResourceDownloaded(ResourceTask task)
    {
        _downloadQueue.Remove(task);
        task.IsDownloaded = task.DownloadHandle.Status == ContentStatus.Succeeded;
        task.RaiseDownloaded();
        FinishIfIdle();
    }

    // A running download can be released, and then reports no end.
    void RemoveReleased() => _downloadQueue.RemoveAll(task => !task.DownloadHandle.IsValid());

    /// <summary>Stops measuring and raises <see cref="OnDownloadEnd"/>, unless a download is running.</summary>
    void FinishIfIdle()
    {
        if (DownloadCount > 0 || _getSpeedTimer == null)
            return;
        _getSpeedTimer.Dispose();
        _getSpeedTimer = null;
        _downloadSpeed = 0;
        Faults.InvokeHandlers(OnDownloadEnd);
    }

    void MeasureSpeed()
    {
        RemoveReleased();
        long sum = _downloadQueue.Sum(t => t.DownloadHandle.GetDownloadStatus().DownloadedBytes);
        // Called once per second, so the difference is the speed.
        _downloadSpeed = Math.Max(0, sum - _lastDownloadedBytes); // The sum falls when a download has ended.
        _lastDownloadedBytes = sum;
        FinishIfIdle();
    }

    public void GetDownloadData(out int taskCount, out long size, out float complete, out long speed)
    {
        RemoveReleased();
        speed = _downloadSpeed;
        taskCount = _downloadQueue.Count;
        size = _downloadQueue.Sum(t => t.Size ?? 0);
        complete = _downloadQueue.Sum(t => t.DownloadHandle.GetDownloadStatus().Percent) / Math.Max(1, taskCount);
    }
}
