/*
 * Subscribes to the task for the item configurations as soon as the component starts. Success
 * raises SCENE_LOAD_COMPLETE with the name of this object's scene; an error is only reported, so
 * this class then sends no such message.
 */
using Korvo.Const;
using Korvo.Engine;
using Korvo.Tasks;
using Korvo.UI;
using TaskFactory = Korvo.Tasks.TaskFactory;

/// <summary>Loads the configuration for the effects scene, and reports when it is ready.</summary>
public sealed class FXTestSceneInit : Component
{
    TaskFactory _taskFactory;
    UIMessenger _uiMessenger;

    [Inject]
    void Construct(TaskFactory taskFactory, UIMessenger uiMessenger)
    {
        _taskFactory = taskFactory;
        _uiMessenger = uiMessenger;
    }

    protected override void Started() =>
        _taskFactory
            .Create<LoadItemConfigsTask>()
            .Subscribe(
                _ => _uiMessenger.RaiseEvent(new UIMessage(GameEvents.SCENE_LOAD_COMPLETE, Object.Scene.Name)),
                error => Faults.Report(error, "The tables for the effects scene could not be loaded")
            );
}
