namespace Korvo.Core.Content;

/// <summary>Runs and measures the downloads of <see cref="IResourceManager"/>.</summary>
public interface IResourceManagerDownloader
{
    /// <summary>A download has started while none was running.</summary>
    [Unused]
    event Action OnDownloadStart;

    /// <summary>The last running download has ended.</summary>
    [Unused]
    event Action OnDownloadEnd;

    void Download(ResourceTask task);

    /// <param name="taskCount">All downloads since the program started.</param>
    /// <param name="size">Bytes that the running ones asked for.</param>
    /// <param name="complete">The part of all tasks that is done, from 0 to 1.</param>
    /// <param name="speed">Bytes in the last second.</param>
    void GetDownloadData(out int taskCount, out long size, out float complete, out long speed);
}
