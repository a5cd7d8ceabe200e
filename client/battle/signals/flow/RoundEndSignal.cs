namespace Korvo.Battle.Messenger;

/// <summary>The round is over: another follows, or the battle ends.</summary>
public sealed class RoundEndSignal : IBattleSignal;
