namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>A step that calls a method of a window.</summary>
public abstract class ScreenUnit : TutorialUnit
{
    protected void RunOnWindow<T>(ValueInput<SceneObject> screen, Action<T> action)
        where T : Component
    {
        var found = _flow.GetValue(screen);
        if (!found)
            VantorLog.LogError(LogCategory.TUTORIAL, "Cannot find game object in " + GetType().Name);
        else if (found.GetComponent<T>() is { } window)
            action(window);
        else
            VantorLog.LogError(LogCategory.TUTORIAL, $"Cannot find {typeof(T).Name} component in {GetType().Name}");
    }
}
