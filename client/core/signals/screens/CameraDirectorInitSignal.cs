namespace Korvo.Core.Signals;

using Korvo.Presentation;

/// <summary>The camera of a new scene is ready, and at its first position.</summary>
public sealed class CameraDirectorInitSignal(CameraDirector cameraDirector) : IGameSignal
{
    public readonly CameraDirector CameraDirector = cameraDirector;
}
