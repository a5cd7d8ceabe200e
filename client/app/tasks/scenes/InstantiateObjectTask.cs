namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>
/// Creates an object from the content. If the object is missing, the task fails only if it is marked as critical. If
/// any other content fails to load in the meantime, the task always fails.
/// </summary>
public sealed class InstantiateObjectTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    string _objectName;
    Transform _parent;
    bool _isCriticalTask;

    public SceneObject Result { get; private set; }

    public override string[] TaskParameters => [_objectName, $"{_isCriticalTask}", _parent?.Name ?? "null"];

    public InstantiateObjectTask Init(string objectName, Transform parent, bool isCriticalTask)
    {
        _objectName = objectName;
        _parent = parent;
        _isCriticalTask = isCriticalTask;
        return this;
    }

    public override void Start()
    {
        base.Start();
        ContentSystem.ExceptionHandler += OnContentFailed;
        ResourceManager.Instance.Instantiate(_objectName, new(_parent)).OnLoadComplete += Loaded;
    }

    public override void Dispose()
    {
        base.Dispose();
        ContentSystem.ExceptionHandler -= OnContentFailed;
    }

    void Loaded(ResourceTask<SceneObject> task)
    {
        if (task.Handle.IsValid() && task.Handle.Status == ContentStatus.Succeeded)
        {
            Result = task.Handle.Result;
            TaskComplete();
            return;
        }

        VantorLog.LogError(
            LogCategory.TASK_SYSTEM,
            $"Can't download {_objectName}, and this is {(_isCriticalTask ? "critical" : "not critical")}"
        );
        if (_isCriticalTask)
            TaskError(TaskErrors.ContentUnavailable);
        else
            TaskComplete();
    }

    /// <summary>Called for all content. For this task's own object, it comes after the end of the task.</summary>
    void OnContentFailed(ContentHandle operation, Exception error) =>
        TaskError(TaskErrors.FormatContentError(operation, error));
}
