namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>
/// A step of a tutorial that waits until something happens in the game. A trigger subscribes to that, and calls
/// <see cref="Fire"/> when its condition holds; the tutorial goes on in a later frame, never from within the event.
/// </summary>
public abstract class TutorialTrigger : ScriptNode
{
    protected ControlInput enter;
    protected ControlOutput exit;

    /// <summary>The node was entered and has not fired since: only then do events count.</summary>
    protected bool _isExecuted;

    /// <summary>How the node was last entered; values are read through it.</summary>
    protected Flow _flow;
    protected readonly TutorialTriggerYieldInstruction _triggerYieldInstruction = new();
    bool _isSubscribed;

    protected override void Definition()
    {
        enter = ControlInputRoutine(nameof(enter), Await);
        exit = ControlOutput(nameof(exit));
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

    /// <summary>The services are there; nothing is subscribed yet.</summary>
    protected virtual void Initial(Flow flow) => Log(flow, "TutorStepInitial", "initial");

    protected abstract void Subscribe();

    /// <summary>Subscribed and waiting. Whoever looks at how things stand already does it here.</summary>
    protected virtual void OnEnter(Flow flow) => Log(flow, "TutorStepEnter", "enter");

    protected virtual void OnEnd(Flow flow) => Log(flow, "TutorStepEnd", "end");

    protected abstract void Unsubscribe();

    /// <summary>Lets the tutorial go on from the next frame on, once for each entry.</summary>
    protected void Fire()
    {
        if (!_isExecuted)
            return;
        _isExecuted = false;
        Clock.Next(_triggerYieldInstruction.Triggered);
    }

    IEnumerator<object> Await(Flow flow)
    {
        _isExecuted = true;
        _flow = flow;
        var services = SceneServices.Find();
        while (services == null)
        {
            yield return null;
            services = SceneServices.Find();
        }
        services.Inject(this);
        Initial(flow);
        _isSubscribed = true;
        Subscribe();
        _triggerYieldInstruction.Reset();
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
