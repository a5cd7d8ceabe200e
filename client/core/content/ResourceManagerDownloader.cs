namespace Korvo.Core.Content;

using Korvo.Engine;

/// <inheritdoc cref="IResourceManagerDownloader"/>
public sealed class ResourceManagerDownloader : IResourceManagerDownloader
{
    /// <summary>Seconds between two measurements of the speed.</summary>
    const int GET_SPEED_INTERVAL = 1;

    /// <summary>All downloads since the start of the program, including those that have ended.</summary>
    readonly List<ResourceTask> _downloadQueue = [];
    long _downloadSpeed;
    long _lastDownloadedBytes;
    IDisposable _getSpeedTimer;

    public event Action OnDownloadStart;
    public event Action OnDownloadEnd;

    /// <summary>The number of running downloads.</summary>
    public int DownloadCount => UnreleasedTasks.Count(t => !t.DownloadHandle.GetDownloadStatus().IsDone);

    /// <summary>The running downloads, and those that have just ended. ResourceManager then releases them.</summary>
    IEnumerable<ResourceTask> UnreleasedTasks => _downloadQueue.Where(t => t.DownloadHandle.IsValid());

    public void Download(ResourceTask task)
    {
        task.DownloadHandle = ContentSystem.Download(task.Keys);
        task.DownloadHandle.Completed += _ => ResourceDownloaded(task); // always in a later frame

        // Does not count the new download yet.
        if (DownloadCount == 0)
            Faults.InvokeHandlers(OnDownloadStart);

        // Replaces the timer, because a restart of the game stops the timer but not the downloads.
        _getSpeedTimer?.Dispose();
        _getSpeedTimer = Clock.Every(GET_SPEED_INTERVAL, MeasureSpeed, unscaled: true);
        _downloadQueue.Add(task);
    }

    void ResourceDownloaded(ResourceTask task)
    {
        task.IsDownloaded = task.DownloadHandle.Status == ContentStatus.Succeeded;
        task.RaiseDownloaded();
        FinishIfIdle();
    }

    /// <summary>Stops measuring and raises <see cref="OnDownloadEnd"/>, unless a download is running.</summary>
    void FinishIfIdle()
    {
        if (DownloadCount > 0 || _getSpeedTimer == null)
            return;
        _getSpeedTimer.Dispose();
        _getSpeedTimer = null;
        Faults.InvokeHandlers(OnDownloadEnd);
    }

    void MeasureSpeed()
    {
        // Checks this every second, because no event is raised when a running download is released.
        FinishIfIdle();
        long sum = UnreleasedTasks.Sum(t => t.DownloadHandle.GetDownloadStatus().DownloadedBytes);
        // Negative after the end of a download. DownloadSpeedHelper then returns 0.
        _downloadSpeed = sum - _lastDownloadedBytes;
        _lastDownloadedBytes = sum;
    }

    public void GetDownloadData(out int taskCount, out long size, out float complete, out long speed)
    {
        speed = _downloadSpeed;
        taskCount = _downloadQueue.Count;
        size = UnreleasedTasks.Sum(t => t.Size ?? 0);
        // Falls when a download ends, because ended ones count as 0. At present, only the speed is used.
        complete = UnreleasedTasks.Sum(t => t.DownloadHandle.GetDownloadStatus().Percent) / Math.Max(1, taskCount);
    }
}
