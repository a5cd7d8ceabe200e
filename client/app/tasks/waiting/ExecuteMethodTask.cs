namespace Korvo.Tasks;

using Korvo.Core;

/// <summary>Calls a method as a part of a task chain.</summary>
public sealed class ExecuteMethodTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    Action _method;

    public ExecuteMethodTask Init(Action method)
    {
        _method = method;
        return this;
    }

    public override void Start()
    {
        base.Start();
        _method?.Invoke();
        TaskComplete();
    }
}
