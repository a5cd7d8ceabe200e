namespace Korvo.Core.Signals;

using Korvo.Presentation;

/// <summary>The camera of a new scene stands at its first point.</summary>
public sealed class CameraDirectorInitSignal(CameraDirector cameraDirector) : IGameSignal
{
    public readonly CameraDirector CameraDirector = cameraDirector;
}
