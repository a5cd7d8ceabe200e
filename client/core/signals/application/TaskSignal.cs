namespace Korvo.Core.Signals;

using Korvo.Tasks;

/// <summary>A task has started or completed; its IsStarted tells which. A failed task raises none.</summary>
public sealed class TaskSignal(BaseTask taskData) : IGameSignal
{
    public readonly BaseTask TaskData = taskData;
}
