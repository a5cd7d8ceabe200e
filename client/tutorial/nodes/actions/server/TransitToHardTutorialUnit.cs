namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Tasks;

/// <summary>Begins the guided part of the game: behind the loading screen, the client begins anew.</summary>
[Unused]
public sealed class TransitToHardTutorialUnit : TutorialUnit
{
    TaskFactory _taskFactory;

    [Inject]
    void Construct(TaskFactory taskFactory) => _taskFactory = taskFactory;

    protected override void Definition()
    {
        base.Definition();
        // Scripts may write it; nothing depends on it.
        ValueInput("QuestId", "");
    }

    protected override void InnerAction()
    {
        _taskFactory
            .Create<LoadingWindowTask>()
            .Init(true, 0.01f)
            .ContinueWith(_taskFactory.Create<InitHardTutorialTask>())
            .ContinueWith(_taskFactory.Create<RestartTask>())
            .Subscribe(_ => { }, error => Faults.Report(error, "The guided part of the game could not begin"));
    }
}
