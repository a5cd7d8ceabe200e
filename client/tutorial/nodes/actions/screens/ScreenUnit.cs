/*
 * Gives its subclasses one way to act on a window: RunOnWindow reads the object from the flow,
 * finds the component T on it and runs the action. If either is missing, it logs the concrete
 * class's name and skips the action.
 */
namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>A step that calls a method of a window.</summary>
public abstract class ScreenUnit : TutorialUnit
{
    protected void RunOnWindow<T>(ValueInput<SceneObject> screen, Action<T> action)
        where T : Component
    {
        var screenObject = _flow.GetValue(screen);
        if (!screenObject)
        {
            VantorLog.LogError(LogCategory.TUTORIAL, "Cannot find game object in " + GetType().Name);
            return;
        }

        var window = screenObject.GetComponent<T>();
        if (window != null)
            action(window);
        else
            VantorLog.LogError(LogCategory.TUTORIAL, $"Cannot find {typeof(T).Name} component in {GetType().Name}");
    }
}
