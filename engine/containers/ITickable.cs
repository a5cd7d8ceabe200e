namespace Korvo.Engine;

/// <summary>A service that is updated in every frame, before the components of the scene.</summary>
public interface ITickable
{
    void Tick();
}
