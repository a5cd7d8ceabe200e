namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>A craft was hurried.</summary>
[Unused]
public sealed class CraftSpeedUpTrigger : SignalTrigger<CraftReceivedSpeedUpSignal>;
