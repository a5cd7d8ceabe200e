namespace Korvo.Core.Signals;

/// <summary>A camera movement of the tutorial has ended. Raised as null.</summary>
public sealed class TutorialCameraMoveEndSignal : IGameSignal;
