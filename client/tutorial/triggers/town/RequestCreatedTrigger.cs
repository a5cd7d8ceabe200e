namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>Citizens have new wishes.</summary>
public sealed class RequestCreatedTrigger : SignalTrigger<RequestCreatedSignal>;
