namespace Korvo.Engine;

/// <summary>A service that works every frame, before the components of the scene.</summary>
public interface ITickable
{
    void Tick();
}
