namespace Korvo.Core.Signals;

/// <summary>A tutorial's camera move has ended. Raised as null.</summary>
public sealed class TutorialCameraMoveEndSignal : IGameSignal;
