namespace Korvo.Tasks;

using Korvo.Engine;

/// <summary>Creates tasks with services from the project's container.</summary>
public sealed class TaskFactory(Container container)
{
    public TTask Create<TTask>()
        where TTask : ITask => container.Create<TTask>();
}
