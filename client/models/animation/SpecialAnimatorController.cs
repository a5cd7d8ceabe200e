namespace Korvo.Game.Controllers;

using Korvo.Engine;

/// <summary>Marks a model with its own animator controller, which does not depend on its weapons.</summary>
public sealed class SpecialAnimatorController : Component
{
    [Authored]
    string _specialAnimatorControllerName;

    public string ControllerName => _specialAnimatorControllerName;
}
