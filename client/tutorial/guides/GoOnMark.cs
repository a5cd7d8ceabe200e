namespace Korvo.Tutorial;

using Korvo.Engine;

/// <summary>Stands on the button that leads on from a window which only tells something.</summary>
public sealed class GoOnMark : Component
{
    /// <summary>Whether the button leads into the next battle; only some lessons point at such a one.</summary>
    [Authored("fights")]
    public bool IsIntoBattle;
}
