namespace Korvo.Game.Controllers;

using Korvo.Engine;

/// <summary>Marks a part that hangs on a point of the body.</summary>
public class ChildModelData : Component
{
    [Authored]
    public string bindPoint;

    /// <summary>Where it hangs while it is put away; empty if it never is.</summary>
    [Unused]
    public string altBindPoint;
}
