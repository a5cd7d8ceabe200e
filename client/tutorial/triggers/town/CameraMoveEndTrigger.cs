namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>Fires when the camera has arrived at the point to which <see cref="MoveCameraUnit"/> has sent it.</summary>
[Unused]
public sealed class CameraMoveEndTrigger : SignalTrigger<TutorialCameraMoveEndSignal>;
