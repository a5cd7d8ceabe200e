namespace Korvo.Tutorial;

using Korvo.Engine;

/// <summary>Stands on the button that leads on from a window which only tells something.</summary>
public sealed class GoOnMark : Component
{
    /// <summary>It leads into the next battle, which only some lessons want.</summary>
    [Authored("fights")]
    public bool IsIntoBattle;
}
