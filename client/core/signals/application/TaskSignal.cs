namespace Korvo.Core.Signals;

using Korvo.Tasks;

/// <summary>A task has started or was completed, depending on its IsStarted. Not raised for failed tasks.</summary>
public sealed class TaskSignal(BaseTask taskData) : IGameSignal
{
    public readonly BaseTask TaskData = taskData;
}
