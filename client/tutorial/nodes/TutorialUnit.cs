namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>A step of a tutorial that does one thing immediately. Dependencies are injected at each start.</summary>
public abstract class TutorialUnit : ScriptNode
{
    protected StepEntry enter;
    protected StepExit exit;

    /// <summary>The flow that started the step. It is needed to read the inputs.</summary>
    protected Flow _flow;

    protected override void Definition()
    {
        enter = StepEntry(nameof(enter), Enter);
        exit = StepExit(nameof(exit));
    }

    protected abstract void InnerAction();

    StepExit Enter(Flow flow)
    {
        try
        {
            SceneServices.PrepareNode(this, flow);
            _flow = flow;
            InnerAction();
        }
        catch (BindingException) when (SceneServices.FindContainer() == null)
        {
            // Skips the step. The game is restarting, and then the script will start again, too.
            VantorLog.Log(
                LogCategory.TUTORIAL,
                $"Tutor {flow.Runner.Name} Unit {GetType().Name} was skipped because the game is restarting"
            );
        }
        catch (Exception e)
        {
            // Continues after an error. Otherwise the player could be locked in, waiting for a step that never comes.
            VantorLog.LogError(LogCategory.TUTORIAL, $"Tutor {flow.Runner.Name} Unit {GetType().Name} failed: {e}");
        }
        return exit;
    }
}
