namespace Korvo.Core.Content;

using Korvo.Engine;

/// <inheritdoc cref="IResourceManagerDownloader"/>
/// <remarks>Like the <see cref="ResourceManager"/>, it outlasts a restart of the game.</remarks>
public sealed class ResourceManagerDownloader : IResourceManagerDownloader
{
    /// <summary>Seconds between two measurements of the speed.</summary>
    const int GET_SPEED_INTERVAL = 1;

    /// <summary>All downloads since the start of the program, including those that have ended.</summary>
    readonly List<ResourceTask> _downloadQueue = [];
    long _downloadSpeed;

    /// <summary>The sum of the last measurement, which can belong to an earlier download.</summary>
    long _lastDownloadedBytes;
    IDisposable _getSpeedTimer;

    public event Action OnDownloadStart;
    public event Action OnDownloadEnd;

    public int DownloadCount => RunningTasks.Count(task => !task.DownloadHandle.GetDownloadStatus().IsDone);

    /// <summary>The downloads that have neither ended nor been released.</summary>
    IEnumerable<ResourceTask> RunningTasks => _downloadQueue.Where(task => task.DownloadHandle.IsValid());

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
        long sum = RunningTasks.Sum(task => task.DownloadHandle.GetDownloadStatus().DownloadedBytes);
        // Called once per second, so the difference is the speed. It is negative when a download has ended.
        _downloadSpeed = sum - _lastDownloadedBytes;
        _lastDownloadedBytes = sum;
    }

    public void GetDownloadData(out int taskCount, out long size, out float complete, out long speed)
    {
        speed = _downloadSpeed;
        taskCount = _downloadQueue.Count;
        size = RunningTasks.Sum(task => task.Size ?? 0);
        float progress = RunningTasks.Sum(task => task.DownloadHandle.GetDownloadStatus().Percent);
        complete = progress / Math.Max(1, taskCount);
    }
}
