namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>A node that returns a value from the game. Dependencies are injected before each reading.</summary>
public abstract class TutorialDataUnit : ScriptNode
{
    /// <summary>Injects the dependencies. If no scene is loaded, the node keeps the dependencies that it had.</summary>
    protected void Inject(Flow flow) => SceneServices.FindContainer()?.Inject(this);

    /// <summary>
    /// Creates an output that injects the node's dependencies before each reading. After an error, which is logged, the
    /// result is the default value.
    /// </summary>
    protected ValueOutput CreateInjectedOutput<T>(string key, Func<Flow, T> read) =>
        ValueOutput(
            key,
            flow =>
            {
                try
                {
                    Inject(flow);
                    return read(flow);
                }
                catch (Exception) when (SceneServices.FindContainer() == null)
                {
                    return default;
                } // There are no services between two scenes.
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
