namespace Korvo.Core.Content;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Waits for several content loads and other operations, and calls a callback when all have ended, even if some have
/// failed. Can also release the loaded content.
/// </summary>
/// <remarks>
/// <code>
/// SetCompleteDelegate                sets the callback of the list
/// RegisterDelegate                   adds a load
/// RegisterDelegateWithInstantiate    adds an instance of a template
/// GetCompleteDelegate                adds any other operation, and returns the action that ends it
/// CanFinish                          must be called when all operations were added
/// </code>
/// </remarks>
public sealed class AsyncOperationList : IDisposable
{
    readonly List<ResourceTask> _trackedResourceTasks = [];
    readonly Dictionary<string, ResourceTask<Template>> _templates = [];
    readonly List<SceneObject> _instantiatedObjects = [];

    /// <summary>Actions that unsubscribe from the events in <see cref="AddCompleteDelegate"/>.</summary>
    readonly List<Action> savedActions = [];
    Action _onAllOperationsComplete;
    int operationsCount;

    /// <summary>Whether all operations were added. The callback is not called before that.</summary>
    bool isAllOperationsCanBeFinished;

    /// <summary>
    /// The number of calls of <see cref="Release"/>. Operations from before the last call are ignored.
    /// </summary>
    int _batchNumber;

    /// <summary>The number of operations that have not ended.</summary>
    public int OperationsCount => operationsCount;

    /// <summary>Sets the callback of the list.</summary>
    public void SetCompleteDelegate(Action onAllOperationsComplete) =>
        _onAllOperationsComplete = onAllOperationsComplete;

    /// <summary>
    /// Adds a load. The action is called when the content is loaded, before the callback of the list, but not after
    /// <see cref="Release"/>. A null task is ignored.
    /// </summary>
    public void RegisterDelegate<T>(ResourceTask<T> task, Action<ResourceTask<T>> action)
    {
        if (task == null)
            return;
        AddOperation(task, action);
        _trackedResourceTasks.Add(task);
    }

    /// <summary>Adds a load. The action also receives its duration in milliseconds.</summary>
    [Unused]
    public void RegisterDelegateWithTimer<T>(ResourceTask<T> task, Action<ResourceTask<T>, long> action)
    {
        long start = Clock.WallClock.GetTimestamp();
        RegisterDelegate(task, done => action(done, (long)Clock.WallClock.GetElapsedTime(start).TotalMilliseconds));
    }

    /// <summary>Creates an instance of the template at an address. Each template is loaded only once.</summary>
    public void RegisterDelegateWithInstantiate(
        string address,
        Vector3 position,
        Quaternion rotation,
        Transform parent,
        Action<SceneObject> actionOnLoad
    )
    {
        if (string.IsNullOrEmpty(address))
            return;
        if (!_templates.TryGetValue(address, out var template) || template.Handle.Status == ContentStatus.Failed)
        {
            template?.Release();
            template = ResourceManager.Instance.Load<Template>(address);
            _templates[address] = template;
        }
        if (template.Handle.IsDone)
        {
            Instantiate();
            TryFinish(); // If the list has finished before, this calls the callback again.
        }
        else
        {
            AddOperation(template, _ => Instantiate());
        }

        void Instantiate()
        {
            if (template.Handle.Result == null)
                return;
            var instance = template.Handle.Result.Instantiate(new(position, rotation, parent));
            _instantiatedObjects.Add(instance);
            actionOnLoad?.Invoke(instance);
        }
    }

    /// <summary>Adds an operation that ends with a load.</summary>
    void AddOperation<T>(ResourceTask<T> task, Action<ResourceTask<T>> action)
    {
        int batch = _batchNumber;
        var complete = GetCompleteDelegate();
        // Two handlers, so that the operation also ends if the action throws an exception.
        task.OnLoadComplete += loaded =>
        {
            if (batch == _batchNumber)
                action?.Invoke(loaded);
        };
        task.OnLoadComplete += _ => complete();
    }

    /// <summary>Adds an operation. It ends when the returned action is called, which must happen only once.</summary>
    public Action GetCompleteDelegate()
    {
        int batch = _batchNumber;
        operationsCount++;
        return () =>
        {
            bool wasReleased = batch != _batchNumber;
            if (wasReleased)
                return;

            operationsCount--;
            TryFinish();
        };
    }

    /// <summary>Adds an operation that ends when an event is raised for the first time.</summary>
    [Unused]
    public void AddCompleteDelegate(Action<Action> subscribe, Action<Action> unsubscribe)
    {
        var complete = GetCompleteDelegate();
        savedActions.Add(() => unsubscribe(OnRaised));
        subscribe(OnRaised);

        void OnRaised()
        {
            unsubscribe(OnRaised);
            complete();
        }
    }

    /// <summary>
    /// Must be called when all operations were added. The callback is called when all of them have ended. If more are
    /// added after that, it is called again when they have ended.
    /// </summary>
    public void CanFinish()
    {
        isAllOperationsCanBeFinished = true;
        TryFinish();
    }

    void TryFinish()
    {
        if (!isAllOperationsCanBeFinished || operationsCount != 0)
            return;
        savedActions.Clear();
        _onAllOperationsComplete?.Invoke();
    }

    /// <summary>
    /// Releases all loads and instances, but not the templates. The list can then be used again, with a new callback.
    /// </summary>
    public void Release()
    {
        _batchNumber++;
        isAllOperationsCanBeFinished = false;
        operationsCount = 0;
        _onAllOperationsComplete = null;
        foreach (var detach in savedActions)
            detach();
        savedActions.Clear();
        foreach (var task in _trackedResourceTasks)
            task.Release();
        _trackedResourceTasks.Clear();
        foreach (var instance in _instantiatedObjects)
            instance.OrNull()?.Destroy();
        _instantiatedObjects.Clear();
    }

    public void Dispose()
    {
        Release();
        foreach (var template in _templates.Values)
            template.Release();
        _templates.Clear();
    }
}
