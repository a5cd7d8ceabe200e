namespace Korvo.Engine;

/// <summary>A service that works every frame, after everything else has moved.</summary>
public interface ILateTickable
{
    void LateTick();
}
