namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>
/// A step of a tutorial that does one thing at once. Its services come through a method marked for injection, anew at
/// each entry.
/// </summary>
public abstract class TutorialUnit : ScriptNode
{
    protected ControlInput enter;
    protected ControlOutput exit;

    /// <summary>How the node was last entered; values are read through it.</summary>
    protected Flow _flow;

    protected override void Definition()
    {
        enter = ControlInput(nameof(enter), Enter);
        exit = ControlOutput(nameof(exit));
    }

    protected abstract void InnerAction();

    ControlOutput Enter(Flow flow)
    {
        try
        {
            SceneServices.Enter(this, flow);
            _flow = flow;
            InnerAction();
        }
        catch (BindingException) when (SceneServices.Find() == null)
        {
            // The game begins anew, and the script will too.
            VantorLog.Log(
                LogCategory.TUTORIAL,
                $"Tutor {flow.Runner.Name} Unit {GetType().Name} has come between two places"
            );
        }
        catch (Exception e)
        {
            // A player who waits for a step that never comes could be locked in.
            VantorLog.LogError(LogCategory.TUTORIAL, $"Tutor {flow.Runner.Name} Unit {GetType().Name} failed: {e}");
        }
        return exit;
    }
}
