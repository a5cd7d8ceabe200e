namespace Korvo.Core.Signals;

/// <summary>A camera movement of the tutorial has ended. Subscribers receive null.</summary>
public sealed class TutorialCameraMoveEndSignal : IGameSignal;
