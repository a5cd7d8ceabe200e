namespace Korvo.Game.Controllers;

using Korvo.Engine;

/// <summary>Marks a part that is attached to a bind point of the body.</summary>
public class ChildModelData : Component
{
    [Authored]
    public string bindPoint;

    /// <summary>The bind point for the part while it is not in use; empty if the part never moves.</summary>
    [Unused]
    public string altBindPoint;
}
