namespace Korvo.Game.Controllers;

using Korvo.Engine;

/// <summary>Marks a figure that moves in a way of its own, whatever it holds.</summary>
public sealed class SpecialAnimatorController : Component
{
    [Authored]
    string _specialAnimatorControllerName;

    public string ControllerName => _specialAnimatorControllerName;
}
