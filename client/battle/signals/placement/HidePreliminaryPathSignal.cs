namespace Korvo.Battle.Messenger;

/// <summary>That way is to be drawn no more.</summary>
public sealed class HidePreliminaryPathSignal : IBattleSignal;
