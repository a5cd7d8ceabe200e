namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Tasks;

/// <summary>Starts the guided part of the game. The client restarts behind the loading screen.</summary>
[Unused]
public sealed class TransitToHardTutorialUnit : TutorialUnit
{
    TaskFactory _taskFactory;

    [Inject]
    void Construct(TaskFactory taskFactory) => _taskFactory = taskFactory;

    protected override void Definition()
    {
        base.Definition();
        // Scripts can contain this input, but it has no effect.
        ValueInput("QuestId", "");
    }

    protected override void InnerAction()
    {
        _taskFactory
            .Create<LoadingWindowTask>()
            .Init(isShow: true, duration: 0.01f)
            .ContinueWith(_taskFactory.Create<InitHardTutorialTask>())
            .ContinueWith(_taskFactory.Create<RestartTask>())
            .Subscribe(_ => { }, error => Faults.Report(error, "The hard tutorial could not start"));
    }
}
