namespace Korvo.Engine;

/// <summary>The progress of the downloads that an operation waits for.</summary>
public readonly record struct DownloadStatus(long TotalBytes, long DownloadedBytes, bool IsDone)
{
    /// <summary>From 0 to 1.</summary>
    public float Percent
    {
        get
        {
            if (TotalBytes > 0)
                return (float)((double)DownloadedBytes / TotalBytes);
            return IsDone ? 1 : 0;
        }
    }
}

/// <summary>
/// An operation of the content system. It never completes in the frame that started it, so a handler for
/// <see cref="Completed"/> can still be added after the call.
/// </summary>
public class ContentHandle
{
    readonly Action _release;

    /// <summary>Returns the download, which may begin only after the operation.</summary>
    internal Func<ContentTransfer> Transfer = () => ContentTransfer.None;

    internal ContentHandle(string name, Action onRelease = null)
    {
        DebugName = name;
        _release = onRelease;
    }

    public string DebugName { get; }
    public ContentStatus Status { get; private set; }
    public bool IsDone => Status != ContentStatus.None;
    public Exception Exception { get; private set; }
    internal bool IsReleased { get; private set; }

    /// <summary>
    /// Raised once, when the operation has succeeded or failed. A handler that is added later is never called.
    /// </summary>
    public event Action<ContentHandle> Completed;

    public DownloadStatus GetDownloadStatus()
    {
        var transfer = Transfer();
        return new(transfer.TotalBytes, transfer.DownloadedBytes, IsDone);
    }

    /// <summary>From 0 to 1.</summary>
    public float Progress => IsDone ? 1 : GetDownloadStatus().Percent;

    /// <summary>
    /// Releases the result: an asset may be unloaded, an instance is destroyed. If the operation is still running,
    /// <see cref="Completed"/> will not be raised.
    /// </summary>
    public void Release()
    {
        if (IsReleased)
            return;
        IsReleased = true;
        _release?.Invoke();
    }

    internal void Complete(Exception error, bool reportFailure = true)
    {
        if (IsReleased || IsDone)
            return;

        Exception = error;
        Status = error == null ? ContentStatus.Succeeded : ContentStatus.Failed;
        var completed = Completed;
        Completed = null;
        Faults.InvokeHandlers(completed, this, DebugName);

        if (error != null && reportFailure)
            ContentSystem.ReportFailure(this, error);
    }
}

/// <summary>An operation with a result: an asset, an instance, a scene or a number of bytes.</summary>
public sealed class ContentHandle<T> : ContentHandle
{
    internal ContentHandle(string name, Action onRelease = null)
        : base(name, onRelease) { }

    /// <summary>Null or 0 until the operation has succeeded.</summary>
    public T Result { get; internal set; }
}

public static class ContentHandleExtensions
{
    /// <summary>False if the operation was never started or has been released.</summary>
    public static bool IsValid(this ContentHandle handle) => handle is { IsReleased: false };
}
