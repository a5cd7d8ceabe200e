namespace Korvo.Core.Content;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Waits for a batch of loads, callbacks and instances, tells once when all have ended, and owns what they brought.
/// A load that fails ends like any other.
/// </summary>
public sealed class AsyncOperationList : IDisposable
{
    readonly List<ResourceTask> _trackedResourceTasks = [];
    readonly Dictionary<string, ResourceTask<Template>> _templates = [];
    readonly List<SceneObject> _instantiatedObjects = [];

    /// <summary>Each gives up waiting for one event.</summary>
    readonly List<Action> savedActions = [];
    Action _onAllOperationsComplete;
    int operationsCount;

    /// <summary>No more operations will be added, so the batch may end.</summary>
    bool isAllOperationsCanBeFinished;

    /// <summary>What was begun before the last <see cref="Release"/> no longer counts.</summary>
    int _batch;

    /// <summary>How many are pending.</summary>
    public int OperationsCount => operationsCount;

    public void SetCompleteDelegate(Action onAllOperationsComplete) =>
        _onAllOperationsComplete = onAllOperationsComplete;

    /// <summary>The action runs before the load counts as ended. A null task is ignored.</summary>
    public void RegisterDelegate<T>(ResourceTask<T> task, Action<ResourceTask<T>> action)
    {
        if (task == null)
            return;
        var complete = GetCompleteDelegate();
        if (action != null)
            task.OnLoadComplete += action;
        task.OnLoadComplete += _ => complete();
        _trackedResourceTasks.Add(task);
    }

    /// <summary>The action also hears how many milliseconds the load took.</summary>
    [Unused]
    public void RegisterDelegateWithTimer<T>(ResourceTask<T> task, Action<ResourceTask<T>, long> action)
    {
        long start = Clock.Source.GetTimestamp();
        RegisterDelegate(task, done => action(done, (long)Clock.Source.GetElapsedTime(start).TotalMilliseconds));
    }

    /// <summary>
    /// Makes a copy of the template at an address, which is loaded once however many copies are asked for.
    /// </summary>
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
            template = ResourceManager.Instance.Load<Template>(address);
            _templates[address] = template;
        }
        if (template.Handle.IsDone)
        {
            Instantiate();
            TryFinish();
            return;
        }
        int batch = _batch;
        var complete = GetCompleteDelegate();
        template.OnLoadComplete += _ =>
        {
            if (batch == _batch)
                Instantiate();
        };
        template.OnLoadComplete += _ => complete();

        void Instantiate()
        {
            if (template.Handle.Result == null)
                return;
            var instance = template.Handle.Result.Instantiate(new(position, rotation, parent));
            _instantiatedObjects.Add(instance);
            actionOnLoad?.Invoke(instance);
        }
    }

    /// <summary>Counts one operation more; each call of the result counts one down.</summary>
    public Action GetCompleteDelegate()
    {
        int batch = _batch;
        operationsCount++;
        return () =>
        {
            if (batch != _batch)
                return;
            operationsCount--;
            TryFinish();
        };
    }

    /// <summary>Counts an event as an operation that ends when it is raised for the first time.</summary>
    [Unused]
    public void AddCompleteDelegate(Action<Action> subscribe, Action<Action> unsubscribe)
    {
        var complete = GetCompleteDelegate();
        savedActions.Add(() => unsubscribe(Raised));
        subscribe(Raised);

        void Raised()
        {
            unsubscribe(Raised);
            complete();
        }
    }

    /// <summary>Closes the batch: from now on it is complete whenever nothing is pending.</summary>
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

    /// <summary>Ends the batch and gives back its loads and instances. The templates stay for the next one.</summary>
    public void Release()
    {
        _batch++;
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
