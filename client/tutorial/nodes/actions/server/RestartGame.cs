/*
 * Creates a RestartTask and starts it directly, whereas TransitToHardTutorialUnit runs the same
 * task at the end of a chain.
 */
namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Tasks;

/// <summary>Restarts the client.</summary>
[Unused]
public sealed class RestartGame : TutorialUnit
{
    TaskFactory _taskFactory;

    [Inject]
    void Construct(TaskFactory taskFactory) => _taskFactory = taskFactory;

    protected override void InnerAction() => _taskFactory.Create<RestartTask>().Start();
}
