namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>
/// A value that a tutorial asks the game for. Its services come through a method marked for injection, anew each time.
/// </summary>
public abstract class TutorialDataUnit : ScriptNode
{
    /// <summary>Without a place there are no services: the node keeps those that it had.</summary>
    protected void Inject(Flow flow) => SceneServices.Find()?.Inject(this);

    /// <summary>
    /// An output whose node gets its services before each reading. A reading that fails is logged, and gives the
    /// default.
    /// </summary>
    protected ValueOutput InjectedOutput<T>(string key, Func<Flow, T> read) =>
        ValueOutput(
            key,
            flow =>
            {
                try
                {
                    Inject(flow);
                    return read(flow);
                }
                catch (Exception) when (SceneServices.Find() == null)
                {
                    return default;
                } // Between two places there is nothing to ask.
                catch (Exception e)
                {
                    VantorLog.LogError(
                        LogCategory.TUTORIAL,
                        $"Tutor {flow.Runner.Name} Unit {GetType().Name} failed: {e}"
                    );
                    return default;
                }
            }
        );
}
