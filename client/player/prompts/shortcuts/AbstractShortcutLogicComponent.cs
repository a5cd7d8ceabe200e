namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Says whether a small button beside the town may be offered now.</summary>
public abstract class AbstractShortcutLogicComponent : Component
{
    public abstract bool IsShortcutCanBeShowed();
}
