namespace Korvo.Extensions;

using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>Releases loaded content when a scene object is destroyed.</summary>
public static class ContentHandleExtension
{
    public static ResourceTask<T> AddTo<T>(this ResourceTask<T> task, SceneObject go)
        where T : class
    {
        new ResourceTaskDisposableAdapter(task).AddTo(go);
        return task;
    }

    [Unused]
    public static ContentHandle<T> AddTo<T>(this ContentHandle<T> handle, SceneObject go)
    {
        new ContentHandleDisposableAdapter(handle).AddTo(go);
        return handle;
    }

    /// <summary>Releases the task when the instance that it has loaded is destroyed.</summary>
    public static ResourceTask<SceneObject> AddToSelf(this ResourceTask<SceneObject> task)
    {
        task.OnLoadComplete += done =>
        {
            if (done.Handle.Status == ContentStatus.Succeeded)
                done.AddTo(done.Handle.Result);
        };
        return task;
    }

    /// <inheritdoc cref="AddToSelf(ResourceTask{SceneObject})"/>
    [Unused]
    public static ContentHandle<SceneObject> AddToSelf(this ContentHandle<SceneObject> handle)
    {
        handle.Completed += _ =>
        {
            if (handle.Result)
                handle.AddTo(handle.Result);
        };
        return handle;
    }

    /// <summary>Sets the name of the instance when it is loaded.</summary>
    [Unused]
    public static ContentHandle<SceneObject> SetName(this ContentHandle<SceneObject> handle, string name)
    {
        handle.Completed += _ =>
        {
            if (handle.IsValid() && handle.Result)
                handle.Result.Name = name;
        };
        return handle;
    }
}
