namespace Korvo.Game.Controllers;

using Korvo.Engine;

/// <summary>A component of a dummy that takes over the state of its like on the model that moves in.</summary>
public interface IRetargetComponent
{
    [Unused]
    event Action OnRetarget;
    void Retarget(Component other);
}
