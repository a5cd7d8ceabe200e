namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>The server has accepted what was forged.</summary>
public sealed class MiniGameCompleteTrigger : SignalTrigger<MiniGameResultReceivedEvent>;
