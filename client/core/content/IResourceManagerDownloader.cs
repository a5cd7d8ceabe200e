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

    /// <param name="taskCount">The number of downloads since the start of the program.</param>
    /// <param name="size">The total size of the running downloads, in bytes.</param>
    /// <param name="complete">The average progress of all downloads, from 0 to 1. Ended ones count as 0.</param>
    /// <param name="speed">
    /// Bytes per second, measured in the last second. Negative after the end of a download, because its bytes are missing.
    /// </param>
    void GetDownloadData(out int taskCount, out long size, out float complete, out long speed);
}
