namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Decides whether a shortcut button is shown in the town.</summary>
public abstract class AbstractShortcutLogicComponent : Component
{
    public abstract bool IsShortcutCanBeShowed();
}
