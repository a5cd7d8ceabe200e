namespace Korvo.Game.Controllers;

using Korvo.Engine;

/// <summary>Marks a part that is attached to a bind point of the body.</summary>
public class ChildModelData : Component
{
    [Authored]
    public string bindPoint;

    /// <summary>The bind point while the part is not in use; empty if it always stays in its place.</summary>
    [Unused]
    public string altBindPoint;
}
