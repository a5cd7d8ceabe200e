namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>Fires when citizens have new requests.</summary>
[Unused]
public sealed class RequestCreatedTrigger : SignalTrigger<RequestCreatedSignal>;
