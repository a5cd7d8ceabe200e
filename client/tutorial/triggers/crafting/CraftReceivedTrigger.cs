namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>Something that was crafted has been taken.</summary>
[Unused]
public sealed class CraftReceivedTrigger : SignalTrigger<CraftReceivedCompleteSignal>;
