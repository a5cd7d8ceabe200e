namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>
/// A step of a tutorial that waits for something in the game. It subscribes to events, and calls <see cref="Fire"/>
/// when its condition is met. The tutorial continues in a later frame, never within the event.
/// </summary>
public abstract class TutorialTrigger : ScriptNode
{
    protected StepEntry enter;
    protected StepExit exit;

    /// <summary>Whether the step still waits for its event: true from its start until it fires.</summary>
    protected bool _isExecuted;

    /// <summary>The flow that started the step. It is needed to read the inputs.</summary>
    protected Flow _flow;
    protected readonly TutorialTriggerYieldInstruction _triggerYieldInstruction = new();
    bool _isSubscribed;

    /// <summary>A better name for <see cref="_isExecuted"/>. If false, the trigger ignores all events.</summary>
    protected bool IsWaiting => _isExecuted;

    protected override void Definition()
    {
        enter = StepEntryRoutine(nameof(enter), Await);
        exit = StepExit(nameof(exit));
    }

    protected override void Uninstantiate()
    {
        base.Uninstantiate();
        if (!_isSubscribed)
            return;
        try
        {
            Unsubscribe();
        }
        catch (Exception e)
        {
            VantorLog.LogError(LogCategory.TUTORIAL, "Error on uninstantiate " + e.Message);
        }
    }

    /// <summary>Called when the dependencies have been injected, before the trigger subscribes to events.</summary>
    protected virtual void Initial(Flow flow) => Log(flow, "TutorStepInitial", "initial");

    protected abstract void Subscribe();

    /// <summary>Called after subscribing. A trigger can check here whether its condition is already met.</summary>
    protected virtual void OnEnter(Flow flow) => Log(flow, "TutorStepEnter", "enter");

    protected virtual void OnEnd(Flow flow) => Log(flow, "TutorStepEnd", "end");

    protected abstract void Unsubscribe();

    /// <summary>Lets the tutorial continue in the next frame, but only once for each start of the step.</summary>
    protected void Fire()
    {
        if (!IsWaiting)
            return;

        _isExecuted = false;
        Clock.NextFrame(_triggerYieldInstruction.Triggered);
    }

    IEnumerator<object> Await(Flow flow)
    {
        _isExecuted = true;
        _flow = flow;

        var services = SceneServices.FindContainer();
        while (services == null) // Neither the town nor a battle is loaded.
        {
            yield return null;
            services = SceneServices.FindContainer();
        }
        services.Inject(this);
        Initial(flow);
        _isSubscribed = true;
        Subscribe();
        _triggerYieldInstruction.Reset(); // An event in Subscribe is not lost, because Fire takes effect a frame later.
        OnEnter(flow);
        yield return _triggerYieldInstruction;

        OnEnd(flow);
        Unsubscribe();
        _isSubscribed = false;
        yield return exit;
    }

    void Log(Flow flow, string tag, string what) =>
        VantorLog.Log(LogCategory.TUTORIAL, tag, $"Tutor {flow.Runner.Name} Trigger {GetType().Name} {what}");
}
