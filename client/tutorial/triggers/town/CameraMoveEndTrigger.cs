namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>The camera has arrived where the tutorial sent it.</summary>
[Unused]
public sealed class CameraMoveEndTrigger : SignalTrigger<TutorialCameraMoveEndSignal>;
