namespace Korvo.Engine;

/// <summary>A service that is updated in every frame, after the components and timers.</summary>
public interface ILateTickable
{
    void LateTick();
}
