namespace Korvo.Engine;

/// <summary>How far the download behind an operation is.</summary>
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
/// One operation of the content system. It always ends in a later frame than the one that asked,
/// so whoever subscribes right after the call misses nothing.
/// </summary>
public class ContentHandle
{
    readonly Action _giveBack;
    internal Func<ContentTransfer> Transfer = () => ContentTransfer.None;

    internal ContentHandle(string name, Action giveBack = null)
    {
        DebugName = name;
        _giveBack = giveBack;
    }

    public string DebugName { get; }
    public ContentStatus Status { get; private set; }
    public bool IsDone => Status != ContentStatus.None;
    public Exception Exception { get; private set; }
    internal bool IsReleased { get; private set; }

    /// <summary>Raised once, with success or failure.</summary>
    public event Action<ContentHandle> Completed;

    public DownloadStatus GetDownloadStatus()
    {
        var transfer = Transfer();
        return new(transfer.TotalBytes, transfer.DownloadedBytes, IsDone);
    }

    /// <summary>From 0 to 1.</summary>
    public float Progress => IsDone ? 1 : GetDownloadStatus().Percent;

    /// <summary>
    /// Gives the operation back: the asset may be unloaded, the instance is destroyed.
    /// One that still runs is dropped without a word.
    /// </summary>
    public void Release()
    {
        if (IsReleased)
            return;
        IsReleased = true;
        _giveBack?.Invoke();
    }

    internal void Complete(Exception error, bool isReported = true)
    {
        if (IsReleased || IsDone)
            return;
        Exception = error;
        Status = error == null ? ContentStatus.Succeeded : ContentStatus.Failed;
        var completed = Completed;
        Completed = null;
        Faults.Raise(completed, this, DebugName);
        if (error != null && isReported)
            ContentSystem.ReportFailure(this, error);
    }
}

/// <summary>An operation that brings something: an asset, an instance, a scene, a number of bytes.</summary>
public sealed class ContentHandle<T> : ContentHandle
{
    internal ContentHandle(string name, Action giveBack = null)
        : base(name, giveBack) { }

    /// <summary>Null until the operation has succeeded.</summary>
    public T Result { get; internal set; }
}

public static class ContentHandleExtensions
{
    /// <summary>False for an operation that was never started or has been given back.</summary>
    public static bool IsValid(this ContentHandle handle) => handle is { IsReleased: false };
}
