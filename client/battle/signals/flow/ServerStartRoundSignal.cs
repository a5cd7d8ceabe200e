namespace Korvo.Battle.Messenger;

/// <summary>The fight of a round begins.</summary>
public sealed class ServerStartRoundSignal : IBattleSignal;
