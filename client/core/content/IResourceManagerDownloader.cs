namespace Korvo.Core.Content;

/// <summary>Starts the downloads of the <see cref="IResourceManager"/>, and measures their progress.</summary>
public interface IResourceManagerDownloader
{
    /// <summary>Raised when a download starts while no other one is running.</summary>
    [Unused]
    event Action OnDownloadStart;

    /// <summary>Raised when the last running download has ended.</summary>
    [Unused]
    event Action OnDownloadEnd;

    void Download(ResourceTask task);

    /// <param name="taskCount">The number of running downloads.</param>
    /// <param name="size">Their total size, in bytes.</param>
    /// <param name="complete">Their average progress, from 0 to 1.</param>
    /// <param name="speed">Bytes per second, measured in the last second.</param>
    void GetDownloadData(out int taskCount, out long size, out float complete, out long speed);
}
