namespace Korvo.Core.Signals;

/// <summary>A camera movement of the tutorial has ended.</summary>
public sealed class TutorialCameraMoveEndSignal : IGameSignal;
