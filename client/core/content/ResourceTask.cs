namespace Korvo.Core.Content;

using Korvo.Engine;

/// <summary>One request for content, from its start until its owner releases it, which happens exactly once.</summary>
public class ResourceTask
{
    /// <summary>The address, or the first of several labels.</summary>
    public string Name;

    /// <summary>The labels of a request for several; otherwise null.</summary>
    public IReadOnlyList<string> DownloadResources;

    /// <summary>Bytes that were missing when the task was made.</summary>
    public long? Size;

    /// <summary>Null until a download starts.</summary>
    public ContentHandle DownloadHandle;
    public ContentHandle<long> SizeOperation;
    public InstantiationParameters InstantiationParameters;
    public SceneLoadMode LoadMode;
    public bool ActivateOnLoad;

    /// <summary>Everything asked for is on this device. Then no event follows, so ask this first.</summary>
    public bool IsDownloaded { get; internal set; }

    /// <summary>Raised once when the download ends, with success or failure.</summary>
    public event Action<ResourceTask> OnDownloadedComplete;

    internal bool IsReleased { get; private set; }
    internal IReadOnlyList<string> Keys => DownloadResources ?? [Name];

    internal void Downloaded() => Faults.Raise(OnDownloadedComplete, this, Name);

    public virtual void Release()
    {
        IsReleased = true;
        if (!DownloadHandle.IsValid())
            return;
        SizeOperation.Release();
        DownloadHandle.Release();
    }
}

/// <summary>A request that brings an asset, an instance or a scene.</summary>
public sealed class ResourceTask<T> : ResourceTask
{
    public ContentHandle<T> Handle;

    /// <summary>Raised once in a later frame, with success or failure; <see cref="Handle"/> tells which.</summary>
    public event Action<ResourceTask<T>> OnLoadComplete;

    internal void Loaded(ContentHandle handle)
    {
        Faults.Raise(OnLoadComplete, this, Name);
        // The task may live long after its listeners, and after the window or place in which its object was made.
        OnLoadComplete = null;
        InstantiationParameters = default;
        if (IsReleased)
            GiveBack();
    }

    /// <summary>
    /// A load that still runs is not stopped: its listeners hear of it, and what it brought is given back then.
    /// </summary>
    public override void Release()
    {
        base.Release();
        GiveBack();
    }

    void GiveBack()
    {
        if (Handle.IsValid() && Handle.Status == ContentStatus.Succeeded)
            Handle.Release();
    }
}
