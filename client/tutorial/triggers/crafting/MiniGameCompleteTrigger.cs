namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>Fires when the server has accepted the result from the forge.</summary>
public sealed class MiniGameCompleteTrigger : SignalTrigger<MiniGameResultReceivedEvent>;
