namespace Korvo.Game.Controllers;

using Korvo.Engine;

/// <summary>
/// A component of a <see cref="DummyController"/> object that copies its state from the same component of each new
/// model.
/// </summary>
public interface IRetargetComponent
{
    [Unused]
    event Action OnRetarget;
    void Retarget(Component other);
}
