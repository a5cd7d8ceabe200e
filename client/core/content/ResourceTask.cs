namespace Korvo.Core.Content;

using Korvo.Engine;

/// <summary>
/// A request for content. Whoever loads an asset must release the task when the asset is not needed any more. The
/// <see cref="ResourceManager"/> releases downloads when they end, and instances and scenes some time after they were
/// destroyed. To release a task again has no effect.
/// </summary>
public class ResourceTask
{
    /// <summary>The address, or the first label if there are several.</summary>
    public string Name;

    /// <summary>All labels, if there are several; otherwise null.</summary>
    public IReadOnlyList<string> DownloadResources;

    /// <summary>The size of the missing content when the task was created, in bytes.</summary>
    public long? Size;

    /// <summary>Null until the download starts.</summary>
    public ContentHandle DownloadHandle;
    public ContentHandle<long> SizeOperation;
    public InstantiationParameters InstantiationParameters;
    public SceneLoadMode LoadMode;
    public bool ActivateOnLoad;

    /// <summary>
    /// Whether all content is on this device. Check this before you subscribe: if it is true, OnDownloadedComplete is
    /// not raised.
    /// </summary>
    public bool IsDownloaded { get; internal set; }

    /// <summary>Raised once at the end of the download, even if it has failed.</summary>
    public event Action<ResourceTask> OnDownloadedComplete;

    internal bool IsReleased { get; private set; }
    internal IReadOnlyList<string> Keys => DownloadResources ?? [Name];

    internal void RaiseDownloaded() => Faults.InvokeHandlers(OnDownloadedComplete, this, Name);

    /// <summary>
    /// Releases the download, together with the operation that has calculated its size. Tasks with loaded content
    /// override this method to release it, too.
    /// </summary>
    public virtual void Release()
    {
        IsReleased = true;
        // Without a download, nothing needs to be released, because the size operation only contains a number.
        if (DownloadHandle.IsValid())
        {
            SizeOperation.Release();
            DownloadHandle.Release();
        }
    }
}

/// <summary>A request that loads an asset, an instance or a scene.</summary>
public sealed class ResourceTask<T> : ResourceTask
{
    public ContentHandle<T> Handle;

    /// <summary>
    /// Raised once in a later frame, even if the load has failed. Check the status of <see cref="Handle"/>. Handlers
    /// that are added after that are never called.
    /// </summary>
    public event Action<ResourceTask<T>> OnLoadComplete;

    internal void Loaded(ContentHandle handle)
    {
        // The handlers are also called if the task was released while the content was loading.
        Faults.InvokeHandlers(OnLoadComplete, this, Name);

        // Clears the references, because the task may exist much longer than its handlers and the object's parent.
        OnLoadComplete = null;
        InstantiationParameters = default;

        if (IsReleased)
            ReleaseHandle();
    }

    /// <summary>
    /// Releases the content. If the content is still loading, the handlers are called first, and the content is
    /// released afterwards.
    /// </summary>
    public override void Release()
    {
        base.Release();
        ReleaseHandle();
    }

    void ReleaseHandle()
    {
        if (Handle.IsValid() && Handle.Status == ContentStatus.Succeeded)
            Handle.Release();
    }
}
