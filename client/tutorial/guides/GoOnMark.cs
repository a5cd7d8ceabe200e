namespace Korvo.Tutorial;

using Korvo.Engine;

/// <summary>Marks the button to which <see cref="WayOnTutorial"/> points, such as the one after a battle.</summary>
public sealed class GoOnMark : Component
{
    /// <summary>Whether the button starts the next battle. Only some tutorials point at such buttons.</summary>
    [Authored("fights")]
    public bool IsIntoBattle;
}
