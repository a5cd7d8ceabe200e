namespace Korvo.Game.Controllers;

using Korvo.Engine;

/// <summary>Marks a weapon, and names the animator controller for it.</summary>
public sealed class ChildWeaponData : Component
{
    [Authored]
    public string AnimatorName;
}
